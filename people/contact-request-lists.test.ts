import { createContactRequestLists, requestFailure, type ContactRequestLists } from "./contact-request-lists";
import type { ContactRequest, PeopleApi, PeopleRequests } from "./people-api";

import { ApiError } from "@/shell/api/api-client";
import { LOOK_LIMIT_MS } from "@/shell/api/send-once";

const request = (id: string, status: ContactRequest["status"] = "pending"): ContactRequest => ({
  id,
  direction: "incoming",
  status,
  user: { userId: `user-${id}`, name: id },
  createdAt: "2026-03-05T10:00:00Z",
});
const answerOf = (...incoming: ContactRequest[]): PeopleRequests => ({
  remainingToday: 10,
  incoming,
  outgoing: [],
});

type Sent = {
  what: string;
  give: (lists: PeopleRequests) => Promise<void>;
  fail: (error: Error) => Promise<void>;
};
let sent: Sent[];
let requests: ContactRequestLists;

const settle = () => jest.advanceTimersByTimeAsync(0);

function send(what: string): Promise<PeopleRequests> {
  return new Promise((resolve, reject) => {
    sent.push({
      what,
      give: (lists) => (resolve(lists), settle()),
      fail: (error) => (reject(error), settle()),
    });
  });
}

/** The oldest request to the portal that still waits. */
function next(what: string): Sent {
  const first = sent.shift();
  if (first?.what !== what) throw new Error(`${first?.what ?? "Nothing"} was sent instead of ${what}`);
  return first;
}

const statuses = () => requests.get().lists?.incoming.map(({ id, status }) => `${id} ${status}`);
const pause = () => jest.advanceTimersByTimeAsync(1000);

const people: Pick<PeopleApi, "requests" | "respond" | "cancelRequest"> = {
  requests: () => send("load"),
  respond: (id, { accept }) => send(`${accept ? "accept" : "decline"} ${id}`),
  cancelRequest: (id) => send(`cancel ${id}`),
};

beforeEach(async () => {
  jest.useFakeTimers();
  jest.spyOn(console, "warn").mockImplementation();
  sent = [];
  requests = createContactRequestLists(people);
  void requests.load();
  await next("load").give(answerOf(request("a"), request("b")));
});
afterEach(() => jest.useRealTimers());

test("two answers given at once go out one after another, also after one that failed", async () => {
  void requests.respond(request("a"), true);
  void requests.respond(request("b"), false);
  await settle();
  expect([...requests.get().busy]).toEqual([
    ["a", "accept"],
    ["b", "decline"],
  ]);
  expect(sent).toHaveLength(1);
  await next("accept a").fail(new TypeError("Network request failed"));
  const look = next("load");
  await next("decline b").give(answerOf(request("a"), request("b", "declined")));
  await look.give(answerOf(request("a"), request("b")));
  await pause();
  expect(statuses()).toEqual(["a pending", "b declined"]);
  expect(requests.get().busy.size).toBe(0);
  expect([...requests.get().failures.keys()]).toEqual(["a"]);
});

test("a load from before an answer doesn't bring the old lists back", async () => {
  void requests.load({ pulled: true });
  void requests.respond(request("a"), true);
  await settle();
  const load = next("load");
  await next("accept a").give(answerOf(request("a", "accepted"), request("b")));
  await load.give(answerOf(request("a"), request("b")));
  expect(statuses()).toEqual(["a accepted", "b pending"]);
  expect(requests.get()).toMatchObject({ loading: false, refreshing: false });
});

const answered = new ApiError(409, "На этот запрос уже ответили", undefined);

test.each([
  ["another phone has accepted", false, answered, "accepted", "На этот запрос уже ответили"],
  ["the other side has withdrawn it", true, answered, "cancelled", "На этот запрос уже ответили"],
  ["the other side has withdrawn it", false, answered, "cancelled", null],
  ["the answer alone was lost", false, new TypeError("Network request failed"), "declined", null],
] as const)("a failure shows the request as it stands: %s", async (_case, accept, failure, status, told) => {
  void requests.respond(request("a"), accept);
  await settle();
  await next(accept ? "accept a" : "decline a").fail(failure);
  await next("load").give(answerOf(request("a", status), request("b")));
  await pause();
  expect(statuses()).toEqual([`a ${status}`, "b pending"]);
  expect(requestFailure(request("a", status), requests.get().failures)).toBe(told);
});

test("a line that hangs doesn't lock the request for good", async () => {
  void requests.respond(request("a"), true);
  await settle();
  await next("accept a").fail(new TypeError("Network request failed"));
  expect(requests.get().busy.size).toBe(1);
  await jest.advanceTimersByTimeAsync(LOOK_LIMIT_MS);
  expect(requests.get().busy.size).toBe(0);
  expect([...requests.get().failures.keys()]).toEqual(["a"]);
});

test("a failed load keeps the lists; only the newest one counts", async () => {
  void requests.load();
  void requests.load();
  const [older, newer] = [next("load"), next("load")];
  await newer.fail(new Error(""));
  await older.give(answerOf());
  expect(statuses()).toHaveLength(2);
  expect(requests.get()).toMatchObject({ error: "Не удалось загрузить запросы", loading: false });
});
