import type { ChatEvent } from "../chat-events";
import type { ChatMessage } from "../records";
import {
  applyReadByOther,
  applyRoomEvent,
  buildPendingMessage,
  olderPageCursor,
  prependOlder,
} from "./room-messages";

const at = (minute: number) => new Date(Date.UTC(2024, 2, 1, 10, minute)).toISOString();

const message = (minute: number, fields: Partial<ChatMessage> = {}): ChatMessage => ({
  id: `m${minute}`,
  conversationId: "c1",
  author: { id: "me", name: "Анна" },
  body: `текст ${minute}`,
  replyTo: null,
  attachments: [],
  reactions: [],
  createdAt: at(minute),
  readByOthers: false,
  ...fields,
});

const pending = (seed: string) =>
  buildPendingMessage({
    seed,
    conversationId: "c1",
    author: { id: "me", name: "Анна" },
    body: seed,
    now: new Date(at(0)),
  });

const created = (text: ChatMessage): ChatEvent => ({
  type: "message.created",
  conversationId: "c1",
  message: text,
});

const ids = (messages: readonly ChatMessage[]) => messages.map(({ id }) => id).join(" ");

test("a pending voice message carries what its player needs", () => {
  const voice = {
    kind: "voice",
    url: "/v",
    key: "k",
    mimeType: "audio/mp4",
    sizeBytes: 9,
    durationSec: 3,
    waveform: [1, 2],
  } as const;
  const input = { ...voice, waveform: [...voice.waveform] };
  const copy = buildPendingMessage({
    seed: "1-a",
    conversationId: "c1",
    author: { id: "me", name: "Анна" },
    body: "",
    now: new Date(at(0)),
    attachments: [input],
  });
  expect(copy).toMatchObject({ id: "pending:1-a", createdAt: at(0), replyTo: null });
  expect(copy.attachments).toMatchObject([
    { id: "pending:1-a-att-0", kind: "voice", url: "/v", previewUrl: "/v", durationSec: 3, waveform: [1, 2] },
  ]);
});

test("a message arrives once, where its time puts it, before those being sent", () => {
  const list = [message(1), message(4), pending("a")];
  const arrived = applyRoomEvent(applyRoomEvent(list, created(message(5)), "c1"), created(message(2)), "c1");
  expect(ids(arrived)).toBe("m1 m2 m4 m5 pending:a");
  expect(applyRoomEvent(arrived, created(message(2)), "c1")).toBe(arrived);
  expect(ids(applyRoomEvent([pending("a")], created(message(2)), "c1"))).toBe("m2 pending:a");
});

test("no late word of an edit undoes a deletion or a later edit", () => {
  const updated = (text: ChatMessage): ChatEvent =>
    ({ ...created(text), type: "message.updated" }) as ChatEvent;
  const [first, later] = [at(5), at(6)];
  const list = [message(1, { deletedAt: later, body: "" }), message(2, { editedAt: later, body: "второй" })];
  for (const { id } of list) {
    const edited = message(1, { id, editedAt: first, body: "первый" });
    expect(applyRoomEvent(list, updated(edited), "c1")).toBe(list);
  }
  const call = message(2, { editedAt: later, body: "звонок окончен" });
  expect(applyRoomEvent(list, updated(call), "c1")[1]).toBe(call);
});

test("an event changes its message alone", () => {
  const messages = [message(1), message(2, { deletedAt: at(3), body: "" }), message(3)];
  const reactions = [{ emoji: "🙏", count: 1, mine: false }];
  const reacted = applyRoomEvent(
    messages,
    { type: "reaction.set", conversationId: "c1", messageId: "m3", reactions },
    "c1",
  );
  expect(reacted[0]).toBe(messages[0]);
  expect(reacted[2]).toEqual({ ...messages[2], reactions });

  const removed: ChatEvent = { type: "message.deleted", conversationId: "c1", messageId: "m3" };
  expect(applyRoomEvent(reacted, removed, "c1")[2]).toMatchObject({
    body: "",
    reactions: [],
    deletedAt: expect.any(String),
  });
  expect(applyRoomEvent(messages, { ...removed, messageId: "m2" }, "c1")[1]?.deletedAt).toBe(at(3));

  const foreign: ChatEvent[] = [
    { ...created(message(4)), type: "message.updated" } as ChatEvent,
    { ...removed, conversationId: "c2" },
    { type: "conversation.removed", conversationId: "c1" },
  ];
  for (const event of foreign) expect(applyRoomEvent(messages, event, "c1")).toBe(messages);
});

test("an older page adds in front what isn't held", () => {
  const held = [message(3), message(4)];
  expect(ids(prependOlder(held, [message(1), message(2), message(3)]))).toBe("m1 m2 m3 m4");
  expect(olderPageCursor([pending("a"), message(3)])).toBe(at(3));
  expect(olderPageCursor([pending("a")])).toBeNull();
});

test("the other side's reading marks own sent messages up to that moment", () => {
  const messages = [
    message(1),
    message(2, { author: { id: "friend", name: "Мария" } }),
    message(3),
    pending("a"),
  ];
  const marks = (lastReadAt: string) =>
    applyReadByOther(messages, "me", lastReadAt).map(({ readByOthers }) => readByOthers);
  expect(marks(at(1))).toEqual([true, false, false, false]);
  expect(marks(at(9))).toEqual([true, false, true, false]);
  expect(applyReadByOther(messages, "me", "")).toBe(messages);
});
