import { onCandidateNews, tellOfCandidate, type CandidateNews } from "./candidate-news";
import { createSwipeOutbox, swipeOutboxOf } from "./swipe-outbox";

import { ApiError } from "@/shell/api/api-client";
import { apiAnswering } from "@/shell/api/fake-api";

const LOST = new TypeError("Network request failed");
const REFUSED = new ApiError(403, "Этот участник не принимает запросы", {});

/** Each request of the outbox waits for the test to answer it. */
function setUp() {
  const requests: { text: string; answer: (reply?: unknown) => Promise<void> }[] = [];
  let signedIn = true;
  const ask = (text: string) =>
    new Promise<never>((resolve, reject) => {
      requests.push({
        text,
        async answer(reply = { matched: false }) {
          if (reply instanceof Error) reject(reply);
          else resolve(reply as never);
          await jest.advanceTimersByTimeAsync(0);
        },
      });
    });
  const outbox = createSwipeOutbox(
    {
      swipe: ({ toUserId, decision }) => ask(`${decision} ${toUserId}`),
      undoLastSwipe: () => ask("undo"),
      userCard: (userId) => ask(`card of ${userId}`),
    },
    () => signedIn,
  );
  const told: string[] = [];
  return {
    outbox,
    told,
    asked: () => requests.map(({ text }) => text),
    answer: (reply?: unknown) => requests.at(-1)?.answer(reply),
    like: (userId: string) =>
      outbox.send(
        { userId, decision: "like", former: null },
        {
          onSaved: (matched) => told.push(`${userId} ${matched ? "matched" : "saved"}`),
          onFailed: () => told.push(`${userId} failed`),
        },
      ),
    signOut: () => void (signedIn = false),
  };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("swipes go out one after another, and a refused one holds up nobody", async () => {
  const { outbox, told, asked, answer, like } = setUp();
  like("a");
  like("b");
  like("c");
  expect(asked()).toEqual(["like a"]);
  await answer({ matched: true });
  await answer(REFUSED);
  expect(asked()).toEqual(["like a", "like b", "like c"]);
  expect(outbox.get()).toMatchObject({ busy: true, taken: 3, lastSaved: { userId: "a" } });
  await answer(REFUSED);
  expect(told).toEqual(["a matched", "b failed", "c failed"]);
  // What the portal would take back is still the first one.
  expect(outbox.get()).toMatchObject({ busy: false, lastSaved: { userId: "a" } });
});

test("a swipe whose answer was lost is sent again before the next, and nothing can be taken back until then", async () => {
  const { outbox, told, asked, answer, like } = setUp();
  like("a");
  await answer();
  like("b");
  like("c");
  const saved = outbox.allSaved();
  const refused = expect(saved).rejects.toBe(LOST);
  await answer(LOST);
  await refused;
  expect(told).toEqual(["a saved", "b failed", "c failed"]);
  expect(outbox.get()).toMatchObject({ busy: true, lastSaved: null });
  expect(await outbox.undo()).toBeNull();

  await jest.advanceTimersByTimeAsync(2000);
  await answer(LOST);
  // Whoever waits for them doesn't wait for the pause to end.
  const savedNow = outbox.allSaved();
  await jest.advanceTimersByTimeAsync(0);
  await answer();
  await answer();
  await savedNow;
  expect(asked()).toEqual(["like a", "like b", "like b", "like b", "like c"]);
  expect(told).toEqual(["a saved", "b failed", "c failed", "b saved", "c saved"]);
  expect(outbox.get()).toMatchObject({ busy: false, lastSaved: { userId: "c" } });
});

test("one swipe over which the portal keeps breaking gives way to the others after a minute", async () => {
  const { asked, answer, like } = setUp();
  like("a");
  like("b");
  for (let tries = 0; tries < 3; tries += 1) {
    await answer(new ApiError(500, "", {}));
    await jest.advanceTimersByTimeAsync(30_000);
  }
  expect(asked()).toEqual(["like a", "like a", "like a", "like b"]);
});

test("a swipe made during an undo waits, or it would be the one that is taken back", async () => {
  const { outbox, asked, answer, like } = setUp();
  like("a");
  await answer();
  const undone = outbox.undo();
  like("b");
  expect(asked()).toEqual(["like a", "undo"]);
  await answer();
  expect(await undone).toBe("a");
  await answer();
  expect(asked()).toEqual(["like a", "undo", "like b"]);
  expect(outbox.get()).toMatchObject({ busy: false, lastSaved: { userId: "b" } });
});

test("after an undo whose answer was lost the swipe is made sure of, so that a second try hits nobody else", async () => {
  const { outbox, asked, answer, like } = setUp();
  like("a");
  await answer();
  const undone = expect(outbox.undo()).rejects.toBe(LOST);
  await answer(LOST);
  await answer({ myDecision: "like" });
  await undone;
  expect(outbox.get()).toMatchObject({ busy: true, lastSaved: null });
  await answer();
  expect(asked()).toEqual(["like a", "undo", "card of a", "like a"]);
  expect(outbox.get()).toMatchObject({ busy: false, lastSaved: { userId: "a" } });

  const refused = expect(outbox.undo()).rejects.toBe(REFUSED);
  await answer(REFUSED);
  await refused;
  expect(outbox.get()).toMatchObject({ busy: false, lastSaved: { userId: "a" } });
});

test("whom the member has let go isn't asked again because only the answer was lost", async () => {
  const { outbox, asked, answer, like } = setUp();
  like("a");
  await answer();
  const undone = outbox.undo();
  await answer(LOST);
  await answer({ myDecision: null });
  expect(await undone).toBe("a");
  expect(asked()).toEqual(["like a", "undo", "card of a"]);
});

test("a pass that could not be taken back is not sent again over a request made since", async () => {
  const { outbox, asked, answer } = setUp();
  const heard: CandidateNews[] = [];
  const ignored = { onSaved: () => undefined, onFailed: () => undefined };
  outbox.send({ userId: "a", decision: "pass", former: null }, ignored);
  await answer();
  const stop = onCandidateNews((news) => heard.push(news));
  const undone = expect(outbox.undo()).rejects.toBe(LOST);
  tellOfCandidate({ kind: "requested", userId: "a" });
  await answer(LOST);
  await answer({ myDecision: "like" });
  await undone;
  stop();
  expect(asked()).toEqual(["pass a", "undo", "card of a"]);
  expect(heard).toEqual([{ kind: "requested", userId: "a" }]);
  expect(outbox.get().busy).toBe(false);
});

test("a like that waits goes no further once its member is declined, or passed after all", async () => {
  const { outbox, asked, answer, like } = setUp();
  like("a");
  like("b");
  await answer(LOST);
  await outbox.withdraw("a");
  const withdrawn = jest.fn();
  void outbox.withdraw("b");
  void outbox.withdraw("b").then(withdrawn);
  await jest.advanceTimersByTimeAsync(0);
  // This one is on its way: an answer that overtook it would be undone by it.
  expect(asked()).toEqual(["like a", "like b"]);
  expect(withdrawn).not.toHaveBeenCalled();
  await answer(LOST);
  expect(withdrawn).toHaveBeenCalled();

  like("c");
  await answer(LOST);
  outbox.send({ userId: "c", decision: "pass", former: "like" }, { onSaved: () => {}, onFailed: () => {} });
  await jest.advanceTimersByTimeAsync(0);
  await answer();
  expect(asked()).toEqual(["like a", "like b", "like c", "pass c"]);
  expect(outbox.get()).toMatchObject({ busy: false, lastSaved: { userId: "c", former: null } });

  // A line that has fallen silent must not hold up whoever declines.
  like("d");
  void outbox.withdraw("d").then(withdrawn);
  await jest.advanceTimersByTimeAsync(5000);
  expect(withdrawn).toHaveBeenCalledTimes(2);
});

test("a like that had left before its member was passed stands again after an undo", async () => {
  const { outbox, answer, like } = setUp();
  like("a");
  outbox.send({ userId: "a", decision: "pass", former: "like" }, { onSaved: () => {}, onFailed: () => {} });
  await answer();
  await answer();
  expect(outbox.get().lastSaved).toEqual({ userId: "a", decision: "pass", former: "like" });
});

test("whoever was answered or blocked since is not liked any more by a swipe that still waits", async () => {
  const { outbox, told, asked, answer, like } = setUp();
  like("a");
  like("b");
  like("c");
  await answer(LOST);
  tellOfCandidate({ kind: "removed", userId: "a" });
  tellOfCandidate({ kind: "removed", userId: "somebody else" });
  await jest.advanceTimersByTimeAsync(0);
  expect(asked()).toEqual(["like a", "like b"]);
  // Too late for this one, but it isn't sent again.
  tellOfCandidate({ kind: "blocked", userId: "b" });
  await answer(LOST);
  await answer();
  expect(asked()).toEqual(["like a", "like b", "like c"]);
  expect(told).toEqual(["a failed", "b failed", "c failed", "c saved"]);
  expect(outbox.get()).toMatchObject({ busy: false, lastSaved: { userId: "c" } });
});

test("what waits when its member signs out is never sent", async () => {
  const { outbox, asked, answer, like, signOut } = setUp();
  like("a");
  like("b");
  const saved = expect(outbox.allSaved()).rejects.toThrow();
  signOut();
  await answer(LOST);
  await jest.advanceTimersByTimeAsync(60_000);
  await saved;
  expect(asked()).toEqual(["like a"]);
  expect(outbox.get().busy).toBe(false);
});

test("those who hold a candidate hear what was decided, and when it doesn't stand", async () => {
  const { outbox, answer, like } = setUp();
  const heard: string[] = [];
  const stop = onCandidateNews((news) => {
    if (news.kind === "decided") heard.push(`${news.userId} ${news.decision}`);
  });
  const ignored = { onSaved: () => undefined, onFailed: () => undefined };
  like("a");
  outbox.send({ userId: "b", decision: "pass", former: "like" }, ignored);
  outbox.send({ userId: "b", decision: "superlike", former: "pass" }, ignored);
  expect(outbox.unsaved()).toHaveLength(2);
  await answer(REFUSED);
  expect(heard).toEqual(["a like", "b pass", "b superlike", "a null"]);
  await answer();
  const undone = outbox.undo();
  await answer();
  await undone;
  // The pass was never sent.
  expect(heard.splice(0).slice(4)).toEqual(["b like"]);

  like("c");
  await answer();
  const overtaken = outbox.undo();
  outbox.send({ userId: "c", decision: "pass", former: "like" }, ignored);
  await answer();
  await overtaken;
  stop();
  expect(heard).toEqual(["c like", "c pass"]);
});

test("each sign-in has an outbox of its own", () => {
  const api = apiAnswering({});
  let signIn = 1;
  const session = { api, signInMark: () => signIn, registerBeforeSignOut: () => () => undefined };
  const first = swipeOutboxOf(session);
  expect(swipeOutboxOf(session)).toBe(first);
  signIn = 2;
  expect(swipeOutboxOf(session)).not.toBe(first);
});
