import type { BlogPost } from "./blog-api";
import { subscribeBlogChanges } from "./blog-changes";
import { createBlogPostRecord } from "./blog-post-record";
import { fakePost } from "./fake-post";

import { ApiError } from "@/shell/api/api-client";

const post = fakePost({ id: "bread", repostCount: 3 });
const repost = fakePost({ id: "again", repostOf: post });
const reposted = { kind: "reposted", sourceId: "bread", post: repost } as const;
const gone = new ApiError(404, "post_not_found", null);

const answering = (...answers: (BlogPost | Error | Promise<BlogPost>)[]) =>
  createBlogPostRecord(
    {
      async post() {
        const answer = answers.shift();
        if (answer === undefined || answer instanceof Error) throw answer ?? new Error("unasked");
        return answer;
      },
    },
    "bread",
  );

test("counts its own reposts only", async () => {
  const record = answering(post);
  await record.load();
  record.follow(reposted);
  record.follow({ ...reposted, sourceId: "walk" });
  expect(record.get().data).toMatchObject({ id: "bread", repostCount: 4 });
});

test("an answer from before a repost doesn't take it back", async () => {
  let answerLate = (_post: BlogPost) => undefined as void;
  const late = new Promise<BlogPost>((resolve) => (answerLate = resolve));
  const record = answering(post, late, { ...post, repostCount: 4 });
  await record.load();
  const refresh = record.load();
  record.follow(reposted);
  answerLate(post);
  await refresh;
  expect(record.get().data).toMatchObject({ repostCount: 4 });
});

test("is gone when the portal says so, or when it was deleted on another screen", async () => {
  const asked = answering(post, gone, new TypeError("Failed to fetch"), post);
  const heard = jest.fn();
  const stop = subscribeBlogChanges(heard);
  await asked.load();
  await asked.load();
  stop();
  expect(heard).toHaveBeenCalledWith({ kind: "removed", id: "bread" });
  expect(asked.get()).toEqual({ data: "gone", error: null, loading: false });
  await asked.load();
  expect(asked.get()).toEqual({ data: "gone", error: "Нет соединения с сервером.", loading: false });
  await asked.load();
  expect(asked.get().data).toBe(post);
  asked.follow({ kind: "removed", id: "walk" });
  expect(asked.get().data).toBe(post);
  asked.follow({ kind: "removed", id: "bread" });
  expect(asked.get().data).toBe("gone");
});
