import { ANNA, IVAN, messageAt } from "../fake-records";
import { releaseVoicePlayback, requestVoicePlayback } from "../voice/voice-playback";
import { detailOf, openFakeRoom, type FakeRoom } from "./fake-room";

import type { AppPhase } from "@/platform/app-state";
import { isConversationOpen } from "@/shell/push/conversation-on-screen";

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

test("edits, deletions and reactions that arrive while the room loads are not lost to its answer", async () => {
  const load = fake.take(LOAD);
  const reactions = [{ emoji: "🙏", count: 1, mine: false }];
  const about = { conversationId: "c1", messageId: "m1" };
  const corrected = messageAt(2, { body: "исправлено", editedAt: messageAt(9).createdAt });
  fake.emit({ type: "message.deleted", ...about });
  fake.emit({ type: "message.updated", conversationId: "c1", message: corrected });
  fake.emit({ type: "reaction.set", ...about, messageId: "m3", reactions });
  await load.answer(detailOf([messageAt(1, { body: "Мой пароль 12345" }), messageAt(2), messageAt(3)]));
  expect(fake.room.messages.get()).toMatchObject([{ body: "" }, { body: "исправлено" }, { reactions }]);
});

test("messages stand where the server's time puts them, whenever each one comes", async () => {
  await fake.take(LOAD).answer(detailOf([messageAt(1), messageAt(4)]));
  fake.emit(created(3));
  fake.emit(created(2));
  expect(fake.shown()).toBe("m1 m2 m3 m4");
});

test("a load brings back what the member has read back to, before it shows anything", async () => {
  await fake.take(LOAD).answer(detailOf([messageAt(5), messageAt(6)], { hasMore: true }));
  void fake.room.loadOlder();
  void fake.room.loadOlder();
  expect(fake.count(olderThan(5))).toBe(1);
  await fake.take(olderThan(5)).answer(detailOf([messageAt(3), messageAt(4)], { hasMore: true }));
  fake.room.setReadingBack(true);
  expect(fake.shown()).toBe("m3 m4 m5 m6");

  fake.resync();
  await fake.take(LOAD).answer(detailOf([messageAt(7), messageAt(8)], { hasMore: true }));
  expect(fake.shown()).toBe("m3 m4 m5 m6");
  await fake.take(olderThan(7)).answer(detailOf([messageAt(5), messageAt(6)], { hasMore: true }));
  await fake.take(olderThan(5)).answer(detailOf([messageAt(3), messageAt(4)], { hasMore: true }));
  expect(fake.shown()).toBe("m3 m4 m5 m6 m7 m8");
});

test("who has come back to the newest messages misses none for the sake of older ones", async () => {
  await fake.take(LOAD).answer(detailOf([messageAt(5)], { hasMore: true }));
  void fake.room.loadOlder();
  await fake.take(olderThan(5)).answer(detailOf([messageAt(4)], { hasMore: true }));
  fake.room.setReadingBack(true);
  fake.resync();
  await fake.take(LOAD).answer(detailOf([messageAt(6)], { hasMore: true }));
  await fake.take(olderThan(6)).fail(new TypeError("Network request failed"));
  // The place of the one who reads matters more than what is new.
  expect(fake.shown()).toBe("m4 m5");

  fake.room.setReadingBack(false);
  await fake.take(LOAD).answer(detailOf([messageAt(6)], { hasMore: true }));
  expect(fake.shown()).toBe("m6");
});

test("a voice keeps its page for as long as it plays", async () => {
  const voice = { id: "v1", kind: "voice", url: "u", previewUrl: null };
  await fake.take(LOAD).answer(detailOf([messageAt(5)], { hasMore: true }));
  void fake.room.loadOlder();
  await fake.take(olderThan(5)).answer(detailOf([messageAt(4, { attachments: [voice] })], { hasMore: true }));
  requestVoicePlayback("v1", () => undefined);
  fake.resync();
  await fake.take(LOAD).answer(detailOf([messageAt(6)], { hasMore: true }));
  expect(fake.count(olderThan(6))).toBe(1);
  await fake.take(olderThan(6)).fail(new TypeError("Network request failed"));

  releaseVoicePlayback("v1");
  fake.resync();
  await fake.take(LOAD).answer(detailOf([messageAt(6)], { hasMore: true }));
  expect(fake.shown()).toBe("m6");
});

test("no more than ten pages are loaded back; who was further back goes on from the oldest of them", async () => {
  const page = (newest: number) => detailOf([messageAt(newest - 1), messageAt(newest)], { hasMore: true });
  await fake.take(LOAD).answer(page(40));
  for (let oldest = 39; oldest > 17; oldest -= 2) {
    void fake.room.loadOlder();
    await fake.take(olderThan(oldest)).answer(page(oldest - 1));
  }
  fake.room.setReadingBack(true);
  void fake.room.loadOlder();
  const beyond = fake.take(olderThan(17));
  fake.resync();
  await fake.take(LOAD).answer(page(40));
  for (let oldest = 39; oldest > 21; oldest -= 2) await fake.take(olderThan(oldest)).answer(page(oldest - 1));
  expect(fake.shown().split(" ")).toHaveLength(20);
  expect(fake.shown()).toMatch(/^m21 m22 /);

  // The page that was on its way would leave a gap: the one that fits is asked for.
  await beyond.answer(page(16));
  expect(fake.room.loadingOlder.get()).toBe(true);
  await fake.take(olderThan(21)).answer(page(20));
  expect(fake.shown()).toMatch(/^m19 m20 m21 /);
});

test("a message deleted while an older page brings it does not come back in full", async () => {
  await fake.take(LOAD).answer(detailOf([messageAt(2)], { hasMore: true }));
  void fake.room.loadOlder();
  const older = fake.take(olderThan(2));
  fake.emit({ type: "message.deleted", conversationId: "c1", messageId: "m1" });
  await older.answer(detailOf([messageAt(1)]));
  expect(fake.room.messages.get()[0]).toMatchObject({ id: "m1", body: "" });
  void fake.room.loadOlder();
  expect(fake.count(olderThan(1))).toBe(0);
});

test("an older page that failed is asked for again the next time the member comes there", async () => {
  await fake.take(LOAD).answer(detailOf([messageAt(2)], { hasMore: true }));
  void fake.room.loadOlder();
  await fake.take(olderThan(2)).fail();
  expect(fake.room.loadingOlder.get()).toBe(false);
  void fake.room.loadOlder();
  await fake.take(olderThan(2)).answer(detailOf([messageAt(1)]));
  expect(fake.shown()).toBe("m1 m2");
});

test("a message older than all that is held waits for its page", async () => {
  await fake.take(LOAD).answer(detailOf([messageAt(5)], { hasMore: true }));
  fake.emit(created(1));
  expect(fake.shown()).toBe("m5");
});

test("a read mark that got lost is sent after leaving, unless something has come that was not seen", async () => {
  const lost = new TypeError("Network request failed");
  await fake.take(LOAD).answer(detailOf([messageAt(1)]));
  blur();
  await fake.take(READ).fail(lost);
  await fake.take(LOAD).answer(detailOf([messageAt(1), messageAt(2)]));
  expect(fake.count(READ)).toBe(0);

  blur = fake.room.focus();
  await fake.take(LOAD).answer(detailOf([]));
  await fake.take(READ).fail(lost);
  blur();
  await Promise.resolve();
  await fake.take(LOAD).answer(detailOf([messageAt(1)]));
  expect(fake.count(READ)).toBe(1);
});

test("an answer of one's own, sent on leaving, leaves nothing unread that was seen", async () => {
  await fake.take(LOAD).answer(detailOf([messageAt(1)]));
  await fake.take(READ).fail(new TypeError("Network request failed"));
  blur();
  await Promise.resolve();
  await fake.take(LOAD).answer(detailOf([messageAt(1), messageAt(2, { author: ANNA })]));
  expect(fake.count(READ)).toBe(1);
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
  expect(fake.room.failure.get()).toEqual({ message: "Отказано", retrying: false });
  blur();
  blur = fake.room.focus();
  await fake.take(LOAD).answer(detailOf([messageAt(1)]));
  expect(fake.shown()).toBe("m1");
  expect(fake.room.failure.get()).toBeNull();

  blur();
  blur = fake.room.focus();
  await fake.take(LOAD).answer(detailOf([], { title: "Иван Петров", muted: true }));
  expect(fake.room.conversation.get()).toMatchObject({ title: "Иван Петров", muted: false });
  expect(fake.shown()).toBe("m1");
});

test("a stranger can write on as soon as the other one has answered", async () => {
  await fake.take(LOAD).answer(detailOf([messageAt(1, { author: ANNA })], { canWrite: false }));
  fake.emit(created(2));
  await fake.take(LOAD).answer(detailOf([], { canWrite: true }));
  expect(fake.room.conversation.get()?.canWrite).toBe(true);
  expect(fake.shown()).toBe("m1 m2");
  fake.emit(created(3));
  expect(fake.count(LOAD)).toBe(0);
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

test("a closed room marks nothing as read", async () => {
  const load = fake.take(LOAD);
  close();
  await load.answer(detailOf([messageAt(1)]));
  expect(fake.count(READ)).toBe(0);
});
