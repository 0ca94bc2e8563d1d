import { ANNA, messageAt } from "../fake-records";
import type { ChatAttachmentInput, ChatMessage } from "../records";
import { detailOf, openFakeRoom, type FakeRoom } from "../room/fake-room";
import { replyQuoteOf } from "../room/room-messages";
import { createRoomAttachments } from "./attachments";
import { createComposer, type Composer } from "./composer";
import { createOutbox, outboxOf, type Outbox } from "./outbox";

import { showAlert } from "@/shell/alert";
import { NETWORK_ERROR_TEXT } from "@/shell/api/error-text";
import { createStore } from "@/shell/store";

jest.mock("@/platform/app-state");
jest.mock("@/shell/alert", () => ({ showAlert: jest.fn() }));
jest.mock("@/platform/clipboard", () => ({ copyText: jest.fn() }));
jest.mock("@/shell/ui/haptics", () => ({ confirmTap: jest.fn() }));

const SEND = "POST /chat/conversations/c1/messages";
const EDIT_A = "POST /chat/messages/m1/edit";

const file = (key: string): ChatAttachmentInput => ({
  kind: "file",
  url: `https://files/${key}`,
  key,
  mimeType: "text/plain",
  sizeBytes: 1,
  title: key,
});

type TrayState = {
  ready: readonly ChatAttachmentInput[];
  waiting: [];
  uploads: { status: string }[];
};

function createTray() {
  const store = createStore<TrayState>({
    ready: [],
    waiting: [],
    uploads: [],
  });
  const put = (ready: readonly ChatAttachmentInput[]) => store.set({ ...store.get(), ready });
  return {
    ...store,
    put,
    take() {
      const { ready } = store.get();
      put([]);
      return ready;
    },
    giveBack: (sent: readonly ChatAttachmentInput[]) => put([...sent, ...store.get().ready]),
    removeAt: (index: number) => put(store.get().ready.filter((_, position) => position !== index)),
    dispose: () => put([]),
  };
}

const mineA = messageAt(1, { author: ANNA, body: "первое" });
const mineB = messageAt(2, { author: ANNA, body: "второе" });
const theirs = messageAt(3);

let fake: FakeRoom;
let tray: ReturnType<typeof createTray>;
let outbox: Outbox;
let composer: Composer;
let reloadViewer: jest.Mock;
let signIn: number;
let closeRoom: () => void;
let closeComposer: () => void;

beforeEach(async () => {
  jest.clearAllMocks();
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  fake = openFakeRoom();
  tray = createTray();
  reloadViewer = jest.fn().mockRejectedValue(new TypeError("Network request failed"));
  signIn = 1;
  outbox = createOutbox(tray);
  composer = createComposer({ ...fake, ...outbox, reloadViewer, signInMark: () => signIn });
  closeRoom = fake.room.open();
  closeComposer = composer.open();
  await fake.take("GET /chat/conversations/c1").answer(detailOf([mineA, mineB, theirs]));
});

afterEach(() => {
  closeComposer();
  closeRoom();
});

function send(text: string) {
  composer.type(text);
  composer.submit();
}

test("a message shows at once and gives way to the server's copy, which then stands there once", async () => {
  composer.replyTo(theirs);
  tray.put([file("a")]);
  send("  привет ");
  expect(fake.shown()).toBe("m1 m2 m3 (привет)");
  expect(composer.get()).toMatchObject({ draft: "", replyTo: null });
  const { body, answer } = fake.take(SEND);
  expect(body).toEqual({ body: "привет", replyToId: "m3", attachments: [file("a")] });

  const message = messageAt(4, { author: ANNA });
  fake.emit({ type: "message.created", conversationId: "c1", message });
  await answer(message);
  expect(fake.shown()).toBe("m1 m2 m3 m4");
});

test("a failed message comes back whole beside what was added since", async () => {
  composer.replyTo(theirs);
  tray.put([file("a")]);
  send("привет");
  tray.put([file("b")]);
  await fake.take(SEND).fail();
  expect(fake.shown()).toBe("m1 m2 m3");
  expect(composer.get()).toMatchObject({ draft: "привет", replyTo: theirs, error: "Отказано", unsent: [] });
  expect(tray.get().ready).toEqual([file("a"), file("b")]);
});

test("a failed message doesn't push aside what was typed or chosen since, but is not lost without a word", async () => {
  composer.replyTo(theirs);
  send("привет");
  composer.replyTo(mineA);
  composer.type("новое");
  await fake.take(SEND).fail();
  expect(composer.get()).toMatchObject({ draft: "новое", replyTo: mineA });
  const [lost] = composer.get().unsent;
  expect(lost).toMatchObject({ notice: "Сообщение не отправлено", text: "привет" });
  composer.forgetUnsent(lost?.id ?? "");
  expect(composer.get().unsent).toEqual([]);
});

test("an unsent text goes back into the field, before what is typed there", async () => {
  const unsent = () => composer.get().unsent.map(({ text }) => text);
  const restore = () => composer.restoreUnsent(composer.get().unsent[0]?.id ?? "");
  const long = "б".repeat(1999);
  send("раз");
  send(long);
  composer.type("три");
  await fake.take(SEND).fail();
  await fake.take(SEND).fail();
  expect(unsent()).toEqual(["раз", long]);

  composer.edit(mineA);
  restore();
  expect(unsent()).toEqual(["раз", long]);
  composer.cancelEdit();
  restore();
  expect(composer.get().draft).toBe("раз\nтри");
  // Too long for one message: nothing is cut off, the two change places.
  restore();
  expect(composer.get().draft).toBe(long);
  expect(unsent()).toEqual(["раз\nтри"]);
  composer.type("  ");
  restore();
  expect(composer.get()).toMatchObject({ draft: "раз\nтри", unsent: [] });
});

test("of two texts alike that came back, the one that turns up in the room takes only itself away", async () => {
  for (let count = 0; count < 2; count++) {
    send("да");
    composer.type("дальше");
    await fake.take(SEND).fail(new TypeError("Network request failed"));
    await fake.take("GET /chat/conversations/c1").fail();
    // Written anew, to somebody else this time: the same request would be the first one tried again.
    composer.replyTo(theirs);
  }
  expect(composer.get().unsent).toHaveLength(2);
  const message = messageAt(4, { author: ANNA, body: "да" });
  fake.emit({ type: "message.created", conversationId: "c1", message });
  expect(composer.get().unsent).toHaveLength(1);
});

test("a message that came back and then turns up in the room leaves the field again", async () => {
  composer.replyTo(theirs);
  tray.put([file("a")]);
  send("привет");
  tray.put([file("b")]);
  await fake.take(SEND).fail(new TypeError("Network request failed"));
  await fake.take("GET /chat/conversations/c1").fail();
  expect(composer.get()).toMatchObject({ draft: "привет", replyTo: theirs, error: NETWORK_ERROR_TEXT });

  const attachments = [{ id: "a", kind: "file", url: null, previewUrl: null, sizeBytes: 1 }];
  const message = messageAt(4, { author: ANNA, body: "привет", replyTo: replyQuoteOf(theirs), attachments });
  fake.emit({ type: "message.created", conversationId: "c1", message });
  expect(composer.get()).toMatchObject({ draft: "", replyTo: null, error: null });
  expect(tray.get().ready).toEqual([file("b")]);
});

test.each([
  ["раз", "три\nдва"],
  ["два", "три\nраз"],
  ["три", "два\nраз"],
])("of texts joined in the field, %s alone is taken out when it turns up in the room", async (body, rest) => {
  for (const text of ["раз", "два", "три"]) send(text);
  for (let count = 0; count < 3; count++) {
    await fake.take(SEND).fail(new TypeError("Network request failed"));
    await fake.take("GET /chat/conversations/c1").fail();
  }
  for (const { id } of composer.get().unsent) composer.restoreUnsent(id);
  expect(composer.get().draft).toBe("три\nдва\nраз");
  fake.emit({ type: "message.created", conversationId: "c1", message: messageAt(4, { author: ANNA, body }) });
  expect(composer.get().draft).toBe(rest);
});

test("an unsent text that was copied and sent again is no longer told unsent", async () => {
  send("раз");
  composer.type("два");
  await fake.take(SEND).fail();
  send("раз");
  await fake.take(SEND).answer(messageAt(4, { author: ANNA, body: "раз" }));
  expect(composer.get().unsent).toEqual([]);
});

test("a message that fails during an edit waits behind it", async () => {
  send("привет");
  composer.edit(mineA);
  await fake.take(SEND).fail();
  expect(composer.get().draft).toBe("первое");
  composer.cancelEdit();
  expect(composer.get().draft).toBe("привет");
});

/** The member comes back to the room, which shows nothing before it has loaded. */
async function returnToRoom(messages: ChatMessage[]) {
  const again = openFakeRoom();
  composer = createComposer({ ...again, ...outbox, reloadViewer, signInMark: () => signIn });
  closeRoom = again.room.open();
  closeComposer = composer.open();
  await again.take("GET /chat/conversations/c1").answer(detailOf(messages));
  return again;
}

const leaveRoom = () => [closeComposer(), closeRoom()];
const told = () =>
  jest.mocked(showAlert).mock.calls.map(([{ message }]) => message?.match(/«.*?»/g)?.join(" "));

test("what failed waits in the room for the member's return, and is told once when it is left", async () => {
  composer.replyTo(theirs);
  tray.put([file("a")]);
  for (const text of ["раз", "два", "три"]) send(text);
  await fake.take(SEND).fail();
  await fake.take(SEND).fail();
  leaveRoom();
  expect(told()).toEqual(["«раз» «два» «Иван»"]);
  await fake.take(SEND).fail();
  expect(told()).toEqual(["«раз» «два» «Иван»", "«три» «Иван»"]);

  await returnToRoom([theirs]);
  expect(composer.get()).toMatchObject({
    draft: "раз",
    replyTo: theirs,
    error: null,
    unsent: [{ text: "два" }, { text: "три" }],
  });
  expect(tray.get().ready).toEqual([file("a")]);
  leaveRoom();
  expect(showAlert).toHaveBeenCalledTimes(2);
});

test("who comes back is not offered what has arrived after all", async () => {
  for (const text of ["раз", "два"]) send(text);
  for (let count = 0; count < 2; count++) {
    await fake.take(SEND).fail(new TypeError("Network request failed"));
    await fake.take("GET /chat/conversations/c1").fail();
  }
  leaveRoom();
  await returnToRoom(["раз", "два"].map((body, index) => messageAt(4 + index, { author: ANNA, body })));
  expect(composer.get()).toMatchObject({ draft: "", unsent: [] });
});

test("an edit that failed waits in the room, too, until that shows it", async () => {
  composer.type("черновик");
  composer.edit(mineA);
  composer.type("исправлено");
  composer.submit();
  await fake.take(EDIT_A).fail();
  leaveRoom();
  expect(told()).toEqual(["«исправлено» «Иван»"]);
  await returnToRoom([mineA]);
  expect(composer.get()).toMatchObject({ draft: "", editing: null, unsent: [{ edited: mineA }] });
  leaveRoom();
  await returnToRoom([{ ...mineA, body: "исправлено" }]);
  expect(composer.get().unsent).toEqual([]);
});

test("an edit that is taken up again is lost neither by leaving nor by failing once more", async () => {
  composer.edit(mineA);
  composer.type("исправлено");
  composer.submit();
  composer.cancelEdit();
  await fake.take(EDIT_A).fail();
  composer.restoreUnsent(composer.get().unsent[0]?.id ?? "");
  leaveRoom();
  expect(composer.get().unsent).toMatchObject([{ text: "исправлено", edited: mineA }]);

  const again = await returnToRoom([mineA]);
  composer.restoreUnsent(composer.get().unsent[0]?.id ?? "");
  composer.submit();
  leaveRoom();
  expect(composer.get().unsent).toEqual([]);
  await again.take(EDIT_A).fail();
  expect(composer.get().unsent).toMatchObject([{ text: "исправлено", edited: mineA }]);
});

test("what came back and was emptied out is not told when the room is left", async () => {
  composer.replyTo(theirs);
  tray.put([file("a")]);
  send("раз");
  await fake.take(SEND).fail();
  composer.type("");
  tray.removeAt(0);
  leaveRoom();
  expect(showAlert).not.toHaveBeenCalled();
  expect(composer.get()).toMatchObject({ error: null, replyTo: null });
});

test("what fails after a return to a room that didn't load is told with the room's name", async () => {
  send("раз");
  leaveRoom();
  const again = openFakeRoom();
  composer = createComposer({ ...again, ...outbox, reloadViewer, signInMark: () => signIn });
  closeComposer = composer.open();
  closeComposer();
  await fake.take(SEND).fail();
  expect(told()).toEqual(["«раз» «Иван»"]);
});

test("another member neither hears of it nor finds it", async () => {
  const outboxNow = () => outboxOf("c1", fake.api, signIn);
  const own = outboxNow();
  expect(outboxNow()).toBe(own);
  send("раз");
  await fake.take(SEND).fail();
  signIn = 2;
  closeComposer();
  expect(showAlert).not.toHaveBeenCalled();
  expect(outboxNow()).not.toBe(own);
});

test.each(["message", "edit"])(
  "another member hears nothing of a failed %s that was still looked for at the sign-out",
  async (kind) => {
    if (kind === "edit") composer.edit(mineA);
    send("раз");
    await fake.take(kind === "edit" ? EDIT_A : SEND).fail(new TypeError("Network request failed"));
    closeComposer();
    signIn = 2;
    await fake.take("GET /chat/conversations/c1").fail();
    expect(showAlert).not.toHaveBeenCalled();
  },
);

test("a photo that came back waits for a return, though another one has turned up in the room", async () => {
  const other = { ...file("b"), sizeBytes: 2 };
  for (const photo of [file("a"), other]) {
    tray.put([photo]);
    composer.submit();
  }
  for (let count = 0; count < 2; count++) {
    await fake.take(SEND).fail(new TypeError("Network request failed"));
    await fake.take("GET /chat/conversations/c1").fail();
  }
  const attachments = [{ id: "a", kind: "file", url: null, previewUrl: null, sizeBytes: 1 }];
  const message = messageAt(4, { author: ANNA, body: "", attachments });
  fake.emit({ type: "message.created", conversationId: "c1", message });
  expect(tray.get().ready).toEqual([other]);
  leaveRoom();
  await returnToRoom([theirs, message]);
  expect(tray.get().ready).toEqual([other]);
});

describe("more files than one message carries", () => {
  const tenOf = (sizeBytes: number) =>
    Array.from({ length: 10 }, (_, index) => ({ ...file(`${sizeBytes} ${index}`), sizeBytes }));
  const received = (files: readonly ChatAttachmentInput[]) =>
    messageAt(4, {
      author: ANNA,
      body: "",
      attachments: files.map(({ key, kind, sizeBytes }) => {
        return { id: key, kind, url: null, previewUrl: null, sizeBytes };
      }),
    });

  /** Two messages of ten files each have come back. */
  async function openWithFailed(...messages: ChatAttachmentInput[][]) {
    const attachments = createRoomAttachments({ api: fake.api, conversationId: "c1" });
    const own = createOutbox(attachments);
    composer = createComposer({ ...fake, ...own, reloadViewer, signInMark: () => signIn });
    for (const files of messages) {
      attachments.giveBack(files);
      composer.submit();
    }
    for (let count = 0; count < messages.length; count++) {
      await fake.take(SEND).fail(new TypeError("Network request failed"));
      await fake.take("GET /chat/conversations/c1").fail();
    }
    return attachments;
  }

  test("those that turn up in the room don't go out again", async () => {
    const attachments = await openWithFailed(tenOf(1), tenOf(2));
    fake.emit({ type: "message.created", conversationId: "c1", message: received(tenOf(1)) });
    expect(attachments.get()).toMatchObject({ ready: tenOf(2), waiting: [] });
  });

  test("those left over by the next message wait for a return to the room", async () => {
    const attachments = await openWithFailed(tenOf(1), tenOf(2));
    const close = composer.open();
    composer.submit();
    await fake.take("GET /chat/conversations/c1").answer(detailOf([theirs]));
    await fake.take(SEND).answer(received(tenOf(2)));
    close();
    expect(attachments.get().ready).toEqual(tenOf(1));
  });
});

test("a draft that was never sent is dropped with the room", async () => {
  send("раз");
  await fake.take(SEND).fail();
  composer.submit();
  await fake.take(SEND).answer(messageAt(4, { author: ANNA, body: "раз" }));
  composer.type("раз");
  closeComposer();
  expect(showAlert).not.toHaveBeenCalled();
});

test("nothing goes out while a file is being uploaded", () => {
  tray.set({ ready: [], waiting: [], uploads: [{ status: "uploading" }] });
  send("привет");
  expect(fake.count(SEND)).toBe(0);
  expect(composer.get().draft).toBe("привет");
});

test("without the member's record a message is kept, a voice told lost, and the record asked for", () => {
  fake.viewer.set(null);
  send("привет");
  expect(composer.get()).toMatchObject({ draft: "привет", error: "Сообщение не отправлено" });
  composer.sendVoice({ ...file("v"), kind: "voice" });
  expect(composer.get().error).toBe("Голосовое не отправилось");
  expect(fake.count(SEND)).toBe(0);
  expect(reloadViewer).toHaveBeenCalledTimes(2);
  closeComposer();
  expect(told()).toEqual(["«привет» «Иван»"]);
  expect(composer.get().draft).toBe("привет");
});

test("a voice message leaves draft and reply alone, and its failure is told", async () => {
  composer.replyTo(theirs);
  composer.type("текст");
  composer.sendVoice(file("v"));
  const request = fake.take(SEND);
  expect(request.body).toEqual({ attachments: [file("v")] });
  await request.fail();
  expect(fake.shown()).toBe("m1 m2 m3");
  expect(composer.get()).toMatchObject({ draft: "текст", replyTo: theirs, error: "Отказано" });
});

test("a saved edit gives back what was there before it", async () => {
  composer.type("черновик");
  composer.replyTo(theirs);
  composer.edit(mineA);
  composer.edit(mineB);
  expect(composer.get()).toMatchObject({ draft: "второе", replyTo: null });
  composer.edit(mineA);
  composer.type("исправлено");
  composer.submit();
  composer.submit();
  expect(fake.count(EDIT_A)).toBe(1);
  await fake.take(EDIT_A).answer({ ...mineA, body: "исправлено" });
  expect(fake.room.messages.get()[0]?.body).toBe("исправлено");
  expect(composer.get()).toMatchObject({ draft: "черновик", replyTo: theirs, editing: null, saving: false });
});

test("an edit whose answer was lost is saved when the room shows it", async () => {
  composer.edit(mineA);
  composer.type("исправлено");
  composer.submit();
  const message = { ...mineA, body: "исправлено", editedAt: theirs.createdAt };
  fake.emit({ type: "message.updated", conversationId: "c1", message });
  await fake.take(EDIT_A).fail(new TypeError("Network request failed"));
  expect(composer.get()).toMatchObject({ draft: "", editing: null, saving: false, error: null });
});

test("the late answer to an edit does not bring a deleted message back", async () => {
  composer.edit(mineA);
  composer.submit();
  fake.emit({ type: "message.deleted", conversationId: "c1", messageId: "m1" });
  await fake.take(EDIT_A).answer(mineA);
  expect(fake.room.messages.get()[0]?.body).toBe("");
});

test("the answer of a saved edit leaves alone what the member went on to", async () => {
  composer.edit(mineA);
  composer.type("исправлено");
  composer.submit();
  composer.edit(mineB);
  composer.type("другая правка");
  await fake.take(EDIT_A).answer({ ...mineA, body: "исправлено" });
  expect(composer.get()).toMatchObject({ draft: "другая правка", editing: { message: mineB } });

  composer.edit(mineA);
  composer.type("ещё раз");
  composer.submit();
  composer.cancelEdit();
  composer.type("новое сообщение");
  await fake.take(EDIT_A).answer({ ...mineA, body: "ещё раз" });
  expect(composer.get().draft).toBe("новое сообщение");

  composer.edit(mineA);
  composer.type("раз");
  composer.submit();
  composer.type("раз, два");
  await fake.take(EDIT_A).answer({ ...mineA, body: "раз" });
  expect(composer.get()).toMatchObject({ draft: "раз, два", saving: false });
  expect(composer.get().editing).not.toBeNull();
});

test("a refused edit stays open; one that was left is told with its text", async () => {
  composer.edit(mineA);
  composer.type("исправлено");
  composer.submit();
  await fake.take(EDIT_A).fail();
  expect(composer.get()).toMatchObject({ draft: "исправлено", error: "Отказано", saving: false });
  composer.submit();
  composer.cancelEdit();
  await fake.take(EDIT_A).fail();
  expect(composer.get()).toMatchObject({ draft: "", unsent: [{ text: "исправлено" }] });
  // Sent as a message of its own it would stand there beside the one that it was to change.
  composer.restoreUnsent(composer.get().unsent[0]?.id ?? "");
  expect(composer.get()).toMatchObject({ draft: "исправлено", editing: { message: mineA }, unsent: [] });
});

test("typing is told at most every three seconds, and never for blanks", () => {
  const TYPING = "POST /chat/conversations/c1/typing";
  jest.useFakeTimers({ now: 1_000_000 });
  composer.type("  ");
  expect(fake.count(TYPING)).toBe(0);
  composer.type("п");
  jest.advanceTimersByTime(3000);
  composer.type("пр");
  expect(fake.count(TYPING)).toBe(1);
  jest.advanceTimersByTime(1);
  composer.type("при");
  expect(fake.count(TYPING)).toBe(2);
  jest.useRealTimers();
});
