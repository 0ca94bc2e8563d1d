/*
 * Runs deletions against requests that the tests settle by hand, and checks the state of the
 * question, the announced changes and the posts handed to `onRemoved`. A test asks about a post,
 * confirms, and then answers or fails a request by its index, in the order of sending. `stop` ends
 * the subscription to blog changes, so that a later test doesn't add to this list.
 */
import { subscribeBlogChanges, type BlogChange } from "./blog-changes";
import { fakePost } from "./fake-post";
import { createPostDeletion } from "./post-deletion";

import { ApiError } from "@/shell/api/api-client";

const bread = fakePost({ id: "bread" });
const walk = fakePost({ id: "walk" });
const refusal = new ApiError(403, "not_your_post", null);

/** The portal answers when the test says so. */
function setUp() {
  const requests: { id: string; answer: () => void; fail: (error: unknown) => void }[] = [];
  const deletion = createPostDeletion(
    (id) => new Promise((answer, fail) => requests.push({ id, answer, fail })),
  );
  const removed: string[] = [];
  const announced: BlogChange[] = [];
  const stop = subscribeBlogChanges((change) => announced.push(change));
  return {
    deletion,
    requests,
    removed,
    announced,
    stop,
    confirm: () => deletion.confirm(({ id }) => removed.push(id)),
  };
}

test("a deleted post is announced, and the question closes", async () => {
  const { deletion, requests, removed, announced, stop, confirm } = setUp();
  deletion.ask(bread);
  // Not awaited yet: the promise can't settle before the request is answered below.
  const done = confirm();
  // The second half of a double press.
  await confirm();
  expect(requests).toHaveLength(1);
  requests[0]?.answer();
  await done;
  stop();
  expect(announced).toEqual([{ kind: "removed", id: "bread" }]);
  expect(removed).toEqual(["bread"]);
  expect(deletion.get()).toEqual({ asked: null, error: null, running: [] });
});

test("what becomes of one post leaves the question about another alone", async () => {
  const { deletion, requests, removed, stop, confirm } = setUp();
  deletion.ask(bread);
  const first = confirm();
  // Cancelling closes the question but not the request: "bread" stays in `running` while "walk" is
  // asked about.
  deletion.cancel();
  deletion.ask(walk);
  const second = confirm();
  requests[0]?.answer();
  await first;
  expect(removed).toEqual(["bread"]);
  // The outcome of "bread" is applied only if "bread" is still the one asked about. Here it merely
  // leaves `running`, and the question about "walk" stays open.
  expect(deletion.get()).toEqual({ asked: walk, error: null, running: ["walk"] });

  // Turns the question away from "walk" before that one fails, so its error must not appear under
  // "bread".
  deletion.ask(bread);
  requests[1]?.fail(refusal);
  await second;
  stop();
  expect(deletion.get()).toEqual({ asked: bread, error: null, running: [] });
});

test("a failure stays in its question until the next one, and can be tried again", async () => {
  const { deletion, requests, stop, confirm } = setUp();
  deletion.ask(bread);
  const first = confirm();
  requests[0]?.fail(refusal);
  await first;
  expect(deletion.get()).toEqual({ asked: bread, error: "Это чужой пост.", running: [] });
  const second = confirm();
  // Index 1 belongs to the second `confirm`: a refusal is final, and the first attempt sent no
  // repeat of its own.
  requests[1]?.fail(refusal);
  await second;
  // Cancelling and asking both clear the error, so the same post starts with a clean question.
  deletion.cancel();
  deletion.ask(bread);
  stop();
  expect(deletion.get().error).toBeNull();
});

test("a post that is gone already counts as deleted, as after an answer that was lost", async () => {
  const { deletion, requests, removed, announced, stop, confirm } = setUp();
  deletion.ask(bread);
  const done = confirm();
  // This error is swallowed inside the removal, so `confirm` goes on as after a success.
  requests[0]?.fail(new ApiError(404, "post_not_found", null));
  await done;
  stop();
  expect(announced).toEqual([{ kind: "removed", id: "bread" }]);
  expect(removed).toEqual(["bread"]);
  expect(deletion.get().asked).toBeNull();
});
