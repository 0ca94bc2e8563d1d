import { settlePendingMessage } from "../room-messages";
import { ANNA, IVAN, messageAt } from "../fake-records";
import { detailOf, openFakeRoom, type FakeRoom } from "./fake-room";

import type { AppPhase } from "@/platform/app-state";
import { isConversationOpen } from "@/shell/push/open-conversation";

jest.mock("@/platform/app-state");
const { changeAppPhase } = jest.requireMock<{ changeAppPhase: (phase: AppPhase) => void }>(
  "@/platform/app-state",
);

const LOAD = "GET /chat/conversations/c1";
const READ = "POST /chat/conversations/c1/read";
const olderThan = (minute: number) => `${LOAD}?before=${encodeURIComponent(messageAt(minute).createdAt)}`;

const created = (minute: number, author = IVAN) => ({
  type: "message.created",
  conversationId: "c1",
  message: messageAt(minute, { author }),
});

let fake: FakeRoom;
let blur: () => void;
let close: () => void;

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  fake = openFakeRoom();
  close = fake.room.open();
  blur = fake.room.focus();
});

afterEach(() => {
  blur();
  close();
  jest.useRealTimers();
});

test("a full load keeps what arrived while it ran, and reads only once the room is there", async () => {
  const load = fake.take(LOAD);
  fake.emit(created(3));
  expect(fake.count(READ)).toBe(0);
  await load.answer(detailOf([messageAt(1), messageAt(2)]));
  expect(fake.shown()).toBe("m1 m2 m3");
  expect(fake.count(READ)).toBe(1);
});

test("of overlapping loads a late answer changes nothing, and one whose successor fails still counts", async () => {
  const first = fake.take(LOAD);
  fake.resync();
  const second = fake.take(LOAD);
  await second.answer(detailOf([messageAt(2), messageAt(3)]));
  await first.answer(detailOf([messageAt(1), messageAt(2)]));
  expect(fake.shown()).toBe("m2 m3");

  fake.resync();
  fake.resync();
  const third = fake.take(LOAD);
  const fourth = fake.take(LOAD);
  await third.answer(detailOf([messageAt(3), messageAt(4)]));
  await fourth.fail();
  expect(fake.shown()).toBe("m3 m4");
});

test("what was written before the stream first opened is fetched", async () => {
  await fake.take(LOAD).answer(detailOf([messageAt(1)]));
  fake.openStream();
  await fake.take(LOAD).answer(detailOf([messageAt(1), messageAt(2)]));
  expect(fake.shown()).toBe("m1 m2");
});

test("a read mark that overtook the answer to a sent message is not lost", async () => {
  const sent = messageAt(2, { author: ANNA });
  fake.room.change((list) => [...list, { ...sent, id: "pending:a" }]);
  const load = fake.take(LOAD);
  fake.emit({ type: "read", conversationId: "c1", userId: "ivan", lastReadAt: sent.createdAt });
  fake.room.change((list) => settlePendingMessage(list, "pending:a", sent));
  await load.answer(detailOf([messageAt(1), { ...sent, readByOthers: true }]));
  expect(fake.room.messages.get()[1]?.readByOthers).toBe(true);
});

test("an answer does not undo what came in since its load began, whatever answered before it", async () => {
  await fake.take(LOAD).answer(detailOf([messageAt(1)]));
  fake.resync();
  fake.resync();
  const early = fake.take(LOAD);
  const late = fake.take(LOAD);
  fake.emit({ type: "message.deleted", conversationId: "c1", messageId: "m1" });
  await early.answer(detailOf([messageAt(1), messageAt(2)]));
  await late.answer(detailOf([messageAt(1), messageAt(2, { body: "исправлено" })]));
  expect(fake.room.messages.get().map(({ body }) => body)).toEqual(["", "исправлено"]);
});

test("an older page goes in front; after a resync it would leave a gap and is dropped", async () => {
  await fake.take(LOAD).answer(detailOf([messageAt(5)], { hasMore: true }));
  void fake.room.loadOlder();
  void fake.room.loadOlder();
  expect(fake.count(olderThan(5))).toBe(1);
  await fake.take(olderThan(5)).answer(detailOf([messageAt(4)], { hasMore: true }));
  expect(fake.shown()).toBe("m4 m5");

  void fake.room.loadOlder();
  const outdated = fake.take(olderThan(4));
  fake.resync();
  await fake.take(LOAD).answer(detailOf([messageAt(8)], { hasMore: true }));
  expect(fake.room.loadingOlder.get()).toBe(false);
  void fake.room.loadOlder();
  await outdated.answer(detailOf([messageAt(3)], { hasMore: false }));
  expect(fake.shown()).toBe("m8");
  expect(fake.room.loadingOlder.get()).toBe(true);

  await fake.take(olderThan(8)).fail();
  void fake.room.loadOlder();
  await fake.take(olderThan(8)).answer(detailOf([messageAt(7)]));
  expect(fake.shown()).toBe("m7 m8");
  void fake.room.loadOlder();
  expect(fake.count(olderThan(7))).toBe(0);
});

test("messages are read and pushes silent only while the room is in front", async () => {
  await fake.take(LOAD).answer(detailOf([]));
  await fake.take(READ).answer(undefined);
  expect(isConversationOpen("c1")).toBe(true);

  blur();
  expect(isConversationOpen("c1")).toBe(false);
  fake.emit(created(1));
  fake.emit(created(2));
  expect(fake.count(READ)).toBe(0);
  blur = fake.room.focus();
  expect(isConversationOpen("c1")).toBe(true);
  expect(fake.count(READ)).toBe(1);
  await fake.take(READ).answer(undefined);

  changeAppPhase("background");
  expect(isConversationOpen("c1")).toBe(false);
  fake.emit(created(3));
  expect(fake.count(READ)).toBe(0);
  changeAppPhase("active");
  expect(fake.count(READ)).toBe(1);
});

test("a room that covers another takes the marker and gives it back", () => {
  const other = openFakeRoom("c2");
  const blurOther = other.room.focus();
  blur();
  expect(isConversationOpen("c2")).toBe(true);
  blur = fake.room.focus();
  blurOther();
  expect(isConversationOpen("c1")).toBe(true);
});

test("a return to a room that never loaded loads it whole; to one that did, its details only", async () => {
  await fake.take(LOAD).fail();
  expect(fake.room.loading.get()).toEqual({ running: false, error: "Отказано" });
  blur();
  blur = fake.room.focus();
  await fake.take(LOAD).answer(detailOf([messageAt(1)]));
  expect(fake.shown()).toBe("m1");
  expect(fake.room.loading.get()).toEqual({ running: false, error: null });

  blur();
  blur = fake.room.focus();
  await fake.take(LOAD).answer(detailOf([], { title: "Иван Петров", muted: true }));
  expect(fake.room.conversation.get()).toMatchObject({ title: "Иван Петров", muted: false });
  expect(fake.shown()).toBe("m1");

  blur();
  blur = fake.room.focus();
  const left = fake.take(LOAD);
  blur();
  await left.answer(detailOf([], { title: "Поздно" }));
  expect(fake.room.conversation.get()?.title).toBe("Иван Петров");
});

test("the typing line lasts five seconds from the last sign, or until the message comes", async () => {
  const typing = (user: { id: string; name: string }) =>
    fake.emit({ type: "typing", conversationId: "c1", user });
  typing({ id: "anna", name: "Анна" });
  expect(fake.room.typingName.get()).toBeNull();
  typing(IVAN);
  jest.advanceTimersByTime(4000);
  typing(IVAN);
  jest.advanceTimersByTime(4999);
  expect(fake.room.typingName.get()).toBe("Иван");
  jest.advanceTimersByTime(1);
  expect(fake.room.typingName.get()).toBeNull();
  typing(IVAN);
  fake.emit(created(1));
  expect(fake.room.typingName.get()).toBeNull();
});

test("the companion's read mark counts in a direct conversation only", async () => {
  const mine = messageAt(1, { author: { id: "anna", name: "Анна" } });
  const read = { type: "read", conversationId: "c1", userId: "ivan", lastReadAt: mine.createdAt };
  await fake.take(LOAD).answer(detailOf([mine], { kind: "group" }));
  fake.emit(read);
  expect(fake.room.messages.get()[0]?.readByOthers).toBe(false);
  fake.resync();
  await fake.take(LOAD).answer(detailOf([mine]));
  fake.emit({ ...read, conversationId: "c2" });
  expect(fake.room.messages.get()[0]?.readByOthers).toBe(false);
  fake.emit(read);
  expect(fake.room.messages.get()[0]?.readByOthers).toBe(true);
});

test("a switched notification stays so when an older picture of the room arrives", async () => {
  await fake.take(LOAD).answer(detailOf([]));
  fake.resync();
  const load = fake.take(LOAD);
  const done = fake.room.setMuted(true);
  await fake.take("POST /chat/conversations/c1/mute").answer({ muted: true });
  await done;
  await load.answer(detailOf([], { muted: false }));
  expect(fake.room.conversation.get()?.muted).toBe(true);
});

test("a closed room drops the answers still under way", async () => {
  const load = fake.take(LOAD);
  close();
  await load.answer(detailOf([messageAt(1)]));
  expect(fake.shown()).toBe("");
  expect(fake.count(READ)).toBe(0);
});
