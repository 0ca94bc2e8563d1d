import type { ChatEvent } from "./chat-events";
import type { ChatMessage } from "./records";
import {
  applyReadByOther,
  applyRoomEvent,
  buildPendingMessage,
  dropPendingMessage,
  mergeFullLoad,
  olderPageCursor,
  prependOlder,
  settlePendingMessage,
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

test("a sent message stands at the end once, whichever of answer and event comes first", () => {
  const sending = [message(1), pending("a"), pending("b")];
  const sent = message(2);

  const eventFirst = applyRoomEvent(sending, created(sent), "c1");
  expect(ids(eventFirst)).toBe("m1 pending:a pending:b m2");
  expect(ids(settlePendingMessage(eventFirst, "pending:a", sent))).toBe("m1 pending:b m2");

  const answerFirst = settlePendingMessage(sending, "pending:a", sent);
  expect(ids(answerFirst)).toBe("m1 pending:b m2");
  expect(applyRoomEvent(answerFirst, created(sent), "c1")).toBe(answerFirst);

  expect(ids(dropPendingMessage(sending, "pending:a"))).toBe("m1 pending:b");
  expect(ids(settlePendingMessage([message(1)], "pending:gone", sent))).toBe("m1 m2");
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

describe("a full load", () => {
  const heldAtStart = [message(1), message(2), message(3), pending("a")];

  test("keeps what came while it ran, then what is being sent", () => {
    let held = applyRoomEvent(heldAtStart, created(message(5)), "c1");
    held = settlePendingMessage([...held, pending("b")], "pending:a", message(6));
    held = prependOlder(held, [message(0)]);
    const answer = [message(2), message(3), message(4), message(5)];
    expect(ids(mergeFullLoad({ held, heldAtStart, answer }))).toBe("m2 m3 m4 m5 m6 pending:b");
  });

  test("keeps messages that came before the first answer", () => {
    expect(ids(mergeFullLoad({ held: [message(2)], heldAtStart: [], answer: [message(1)] }))).toBe("m1 m2");
    expect(ids(mergeFullLoad({ held: [message(2)], heldAtStart: [], answer: [] }))).toBe("m2");
  });

  test("takes missed changes from the answer without undoing those that events brought meanwhile", () => {
    const reactions = [{ emoji: "🙏", count: 1, mine: false }];
    const held = applyRoomEvent(
      applyRoomEvent(heldAtStart, { type: "message.deleted", conversationId: "c1", messageId: "m1" }, "c1"),
      { type: "reaction.set", conversationId: "c1", messageId: "m2", reactions },
      "c1",
    );
    const answer = [message(1), message(2, { body: "исправлено", editedAt: at(8) }), message(3)];
    const [first, second, third] = mergeFullLoad({ held, heldAtStart, answer });
    expect(first).toMatchObject({ body: "", deletedAt: expect.any(String) });
    expect(second).toMatchObject({ body: "исправлено", editedAt: at(8), reactions });
    expect(third).toBe(heldAtStart[2]);
  });
});
