import type { ChatEvent } from "./chat-events";
import { applyListEvent, sortConversations, totalUnread } from "./conversation-list";
import { conversationOf, messageAt, timeAt as at } from "./fake-records";
import type { ChatConversation, ChatMessage } from "./records";

const message = (id: string, minute: number, authorId = "friend") =>
  messageAt(minute, { id, author: { id: authorId, name: authorId } });

const conversation = (id: string, fields: Partial<ChatConversation> = {}) =>
  conversationOf({ id, ...fields });

const ids = (list: readonly ChatConversation[]) => list.map(({ id }) => id).join(" ");

const list = sortConversations([
  conversation("silent"),
  conversation("broken", { lastMessageAt: "вчера" }),
  conversation("old", { lastMessageAt: at(1), unreadCount: 2 }),
  conversation("twin1", { lastMessageAt: at(5) }),
  conversation("twin2", { lastMessageAt: null, lastMessage: message("m5", 5) }),
  conversation("fresh", { lastMessageAt: at(9), lastMessage: message("m9", 9) }),
  conversation("pinned", { lastMessageAt: at(0), pinned: true }),
  conversation("news", { official: true }),
]);

test("official, pinned, then the latest; equals keep their order", () => {
  expect(ids(list)).toBe("news pinned fresh twin1 twin2 old silent broken");
});

test.each<[string, ChatEvent, string]>([
  [
    "a message brings its conversation up, below the pinned ones",
    { type: "message.created", conversationId: "old", message: message("new", 10) },
    "news pinned old fresh twin1 twin2 silent broken",
  ],
  [
    "with an equal time it keeps its side",
    { type: "message.created", conversationId: "old", message: message("new", 5) },
    "news pinned fresh twin1 twin2 old silent broken",
  ],
  [
    "a new conversation goes last among equals",
    { type: "conversation.upserted", conversation: conversation("added", { lastMessageAt: at(5) }) },
    "news pinned fresh twin1 twin2 added old silent broken",
  ],
  [
    "a known one is replaced, and sinks when unpinned",
    { type: "conversation.upserted", conversation: conversation("pinned", { lastMessageAt: at(0) }) },
    "news fresh twin1 twin2 old pinned silent broken",
  ],
  [
    "a removed one goes",
    { type: "conversation.removed", conversationId: "twin1" },
    "news pinned fresh twin2 old silent broken",
  ],
])("%s", (_case, event, order) => {
  const changed = applyListEvent(list, event, "me");
  expect(ids(changed)).toBe(order);
  expect(ids(sortConversations(changed))).toBe(order);
});

const countOf = (changed: readonly ChatConversation[], id: string) =>
  changed.find((entry) => entry.id === id)?.unreadCount;

test("others' messages count, own ones don't, none counts twice, and only the own reading clears", () => {
  const created = (text: ChatMessage): ChatEvent => ({
    type: "message.created",
    conversationId: "old",
    message: text,
  });
  let changed = applyListEvent(list, created(message("a", 11)), "me");
  changed = applyListEvent(changed, created(message("a", 11)), "me");
  changed = applyListEvent(changed, created(message("b", 12, "me")), "me");
  expect(countOf(changed, "old")).toBe(3);
  expect(totalUnread(changed)).toBe(3);

  const read = { type: "read", conversationId: "old", lastReadAt: at(12) } as const;
  expect(applyListEvent(changed, { ...read, userId: "friend" }, "me")).toBe(changed);
  expect(countOf(applyListEvent(changed, { ...read, userId: "me" }, "me"), "old")).toBe(0);
});

test("only a change of the last message shows in the list", () => {
  const deleted = { type: "message.deleted", conversationId: "fresh" } as const;
  const [, , fresh] = applyListEvent(list, { ...deleted, messageId: "m9" }, "me");
  expect(fresh?.lastMessage).toMatchObject({ body: "", deletedAt: expect.any(String) });

  const unchanged: ChatEvent[] = [
    { ...deleted, messageId: "m8" },
    { type: "message.updated", conversationId: "fresh", message: message("m8", 8) },
    { type: "message.created", conversationId: "unknown", message: message("m10", 10) },
    { type: "typing", conversationId: "fresh", user: { id: "friend", name: "Анна" } },
  ];
  for (const event of unchanged) expect(applyListEvent(list, event, "me")).toBe(list);
});
