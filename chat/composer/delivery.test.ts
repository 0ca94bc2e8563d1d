import { ANNA, messageAt } from "../fake-records";
import type { ChatMessage } from "../records";
import { detailOf, openFakeRoom, type FakeRoom } from "../room/fake-room";
import { createAttempts, type OutgoingMessage } from "./attempts";
import { createDelivery } from "./delivery";
import type { Outbox } from "./outbox";

import { FormerMemberError } from "@/shell/api/api-client";
import { LOOK_LIMIT_MS } from "@/shell/api/send-once";

jest.mock("@/platform/app-state");

const LOAD = "GET /chat/conversations/c1";
const SEND = "POST /chat/conversations/c1/messages";
const lost = () => new TypeError("Network request failed");
const first = messageAt(1, { author: ANNA, body: "да" });

let fake: FakeRoom;
let close: () => void;
let deliver: ReturnType<typeof createDelivery>;
let outbox: Pick<Outbox, "attempts" | "underWay">;
let signIn: number;
let outcomes: string[];
let arrivedLate: string[];

beforeEach(async () => {
  jest.useFakeTimers();
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  [signIn, outcomes, arrivedLate] = [1, [], []];
  fake = openFakeRoom();
  outbox = { attempts: createAttempts(), underWay: new Set() };
  deliver = createDelivery({
    ...fake,
    ...outbox,
    signInMark: () => signIn,
    onArrivedLate: ({ body }) => arrivedLate.push(body),
  });
  close = fake.room.open();
  await fake.take(LOAD).answer(detailOf([first]));
});

afterEach(async () => {
  close();
  // A turn that was never given up would hold the next test's messages.
  await jest.advanceTimersByTimeAsync(60_000);
  jest.useRealTimers();
});

function send(body: string, more: Partial<OutgoingMessage> = {}): void {
  deliver({ author: ANNA, body, replyTo: null, attachments: [], ...more }).then(
    () => outcomes.push(`${body} sent`),
    (error: Error) => outcomes.push(`${body}: ${error.name}`),
  );
}

const mine = (minute: number, body: string, more: Partial<ChatMessage> = {}) =>
  messageAt(minute, { author: ANNA, body, ...more });
const stream = (message: ChatMessage) =>
  fake.emit({ type: "message.created", conversationId: "c1", message });

test("quick messages show at once and go out one after the other, whatever becomes of each", async () => {
  for (const text of ["раз", "два", "три"]) send(text);
  expect(fake.shown()).toBe("m1 (раз) (два) (три)");
  expect(fake.count(SEND)).toBe(1);
  await fake.take(SEND).fail();
  expect(fake.shown()).toBe("m1 (два) (три)");
  const second = fake.take(SEND);
  expect(second.body).toEqual({ body: "два" });
  expect(fake.count(SEND)).toBe(0);
  await second.answer(mine(2, "два"));
  await fake.take(SEND).answer(mine(3, "три"));
  expect(fake.shown()).toBe("m1 m2 m3");
  expect(outcomes).toEqual(["раз: ApiError", "два sent", "три sent"]);
});

test("a message that hangs holds up the next ones for a while only, also after the room was left", async () => {
  send("раз");
  send("два");
  close();
  const hanging = fake.take(SEND);
  await jest.advanceTimersByTimeAsync(44_000);
  expect(fake.count(SEND)).toBe(0);
  await jest.advanceTimersByTimeAsync(1000);
  await fake.take(SEND).answer(mine(2, "два"));
  await hanging.fail();
  expect(outcomes).toEqual(["два sent", "раз: ApiError"]);
});

test("a room that was left and opened again waits for the former one's messages", async () => {
  send("раз");
  const again = openFakeRoom();
  const deliverAgain = createDelivery({
    ...again,
    ...outbox,
    signInMark: () => signIn,
    onArrivedLate: () => undefined,
  });
  void deliverAgain({ author: ANNA, body: "два", replyTo: null, attachments: [] });
  expect(again.count(SEND)).toBe(0);
  await fake.take(SEND).answer(mine(2, "раз"));
  await again.take(SEND).answer(mine(3, "два"));
});

test("the next message goes once the room shows the one before, whose answer may never come", async () => {
  send("раз");
  send("два");
  stream(mine(2, "раз"));
  await fake.take(SEND).fail(lost());
  expect(fake.shown()).toBe("m1 m2 (два)");
  await fake.take(SEND).answer(mine(3, "два"));
  expect(outcomes).toEqual(["раз sent", "два sent"]);
});

test("who comes back to the room sees the message that is still on its way", async () => {
  send("раз");
  close();
  const again = openFakeRoom();
  createDelivery({ ...again, ...outbox, signInMark: () => signIn, onArrivedLate: () => undefined });
  const closeAgain = again.room.open();
  await again.take(LOAD).answer(detailOf([first]));
  expect(again.shown()).toBe("m1 (раз)");
  await fake.take(SEND).answer(mine(2, "раз"));
  expect(again.shown()).toBe("m1 m2");
  closeAgain();
});

test("what still waits when its member signs out is not sent in the name of the next one", async () => {
  send("раз");
  send("два");
  signIn = 2;
  await fake.take(SEND).fail(new FormerMemberError());
  expect(fake.count(SEND)).toBe(0);
  expect(outcomes).toEqual(["раз: ApiError", "два: ApiError"]);
});

test("a message whose answer was lost has arrived when the room shows it", async () => {
  send("да");
  stream(mine(2, "да"));
  await fake.take(SEND).fail(lost());
  expect(fake.shown()).toBe("m1 m2");
  expect(outcomes).toEqual(["да sent"]);

  send("нет");
  await fake.take(SEND).fail(lost());
  expect(outcomes).toHaveLength(1);
  await fake.take(LOAD).answer(detailOf([first, mine(2, "да"), mine(3, "нет")]));
  expect(fake.shown()).toBe("m1 m2 m3");
  expect(outcomes).toEqual(["да sent", "нет sent"]);
});

test("a member who leaves while the message is looked for is not told that it failed", async () => {
  send("да");
  await fake.take(SEND).fail(lost());
  close();
  await fake.take(LOAD).answer(detailOf([first, mine(2, "да")]));
  expect(outcomes).toEqual(["да sent"]);
});

test.each<[string, ChatMessage, Partial<OutgoingMessage>]>([
  ["an earlier one with the same text", first, {}],
  ["one by somebody else", messageAt(2, { body: "да" }), {}],
  ["one that answers another message", mine(2, "да"), { replyTo: first }],
  [
    "one without its picture",
    mine(2, "да"),
    { attachments: [{ kind: "image", url: "/a", key: "a", mimeType: "image/png", sizeBytes: 1 }] },
  ],
])("%s is no sign of it", async (_case, message, more) => {
  send("да", more);
  stream(message);
  await fake.take(SEND).fail(lost());
  await fake.take(LOAD).fail(lost());
  expect(outcomes).toEqual(["да: TypeError"]);
});

test("of two alike, the one that arrived does not stand for the one that was lost", async () => {
  send("да");
  send("да");
  await fake.take(SEND).fail(lost());
  await fake.take(LOAD).fail(lost());
  stream(mine(2, "да"));
  await fake.take(SEND).answer(mine(2, "да"));
  fake.emit({ type: "read", conversationId: "c1", userId: "ivan", lastReadAt: mine(2, "").createdAt });
  expect(outcomes).toEqual(["да: TypeError", "да sent"]);
  expect(arrivedLate).toEqual([]);
});

test("one that was given up is looked for on the older pages before it is sent again", async () => {
  send("раз");
  await fake.take(SEND).fail(lost());
  await fake.take(LOAD).fail(lost());
  send("раз");
  await fake.take(LOAD).answer(detailOf([messageAt(9)], { hasMore: true }));
  const older = fake.take(`${LOAD}?before=${encodeURIComponent(messageAt(9).createdAt)}`);
  await older.answer(detailOf([first, mine(2, "раз")]));
  expect(fake.count(SEND)).toBe(0);
  expect(outcomes).toEqual(["раз: TypeError", "раз sent"]);
});

test("it is not sent again on the word of a look that failed while a later one is under way", async () => {
  send("раз");
  await fake.take(SEND).fail(lost());
  const former = fake.take(LOAD);
  await jest.advanceTimersByTimeAsync(LOOK_LIMIT_MS);
  send("раз");
  const look = fake.take(LOAD);
  await former.fail(lost());
  fake.resync();
  await look.fail(lost());
  expect(fake.count(SEND)).toBe(0);
  // Nor need the answer come once the stream tells.
  stream(mine(2, "раз"));
  await jest.advanceTimersByTimeAsync(0);
  expect(outcomes).toEqual(["раз: TypeError", "раз sent"]);
});

test("a message from a room that was left does not stand for one alike that was lost in the next", async () => {
  send("да");
  close();
  await fake.take(SEND).answer(mine(2, "да"));

  fake = openFakeRoom();
  deliver = createDelivery({ ...fake, ...outbox, signInMark: () => signIn, onArrivedLate: () => undefined });
  close = fake.room.open();
  await fake.take(LOAD).answer(detailOf([first]));
  send("да");
  stream(mine(2, "да"));
  await fake.take(SEND).fail(lost());
  await fake.take(LOAD).fail(lost());
  expect(outcomes).toEqual(["да sent", "да: TypeError"]);
});

test("one that was given up and turns up later is told, and is not sent again", async () => {
  send("раз");
  await fake.take(SEND).fail(lost());
  await fake.take(LOAD).fail(lost());
  expect(outcomes).toEqual(["раз: TypeError"]);
  stream(mine(2, "раз"));
  expect(arrivedLate).toEqual(["раз"]);

  send("два");
  await fake.take(SEND).fail(lost());
  await jest.advanceTimersByTimeAsync(LOOK_LIMIT_MS);
  expect(outcomes).toEqual(["раз: TypeError", "два: TypeError"]);
  send("два");
  expect(fake.count(SEND)).toBe(0);
  await fake.take(LOAD).fail(lost());
  await fake.take(LOAD).answer(detailOf([first, mine(2, "раз"), mine(3, "два")]));
  expect(fake.count(SEND)).toBe(0);
  expect(outcomes.at(-1)).toBe("два sent");
  expect(fake.shown()).toBe("m1 m2 m3");
});
