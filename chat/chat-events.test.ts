import { readChatEvent } from "./chat-events";

const author = { id: "u1", name: "Анна", avatarUrl: null };
const bare = { id: "m1", author, createdAt: "2024-03-01T10:00:00.000Z" };

test("a message without its lists is filled in, not lost; broken entries go", () => {
  const message = { ...bare, attachments: null, reactions: [null, { emoji: "🙏", count: 1, mine: false }] };
  expect(readChatEvent({ type: "message.created", conversationId: "c1", message })).toEqual({
    type: "message.created",
    conversationId: "c1",
    message: {
      ...bare,
      conversationId: "c1",
      body: "",
      replyTo: null,
      attachments: [],
      reactions: [{ emoji: "🙏", count: 1, mine: false }],
    },
  });
});

test.each([
  ["no message", { type: "message.created", conversationId: "c1" }],
  ["no author", { type: "message.created", conversationId: "c1", message: { ...bare, author: null } }],
  ["no message id", { type: "message.updated", conversationId: "c1", message: { ...bare, id: undefined } }],
  ["no conversation", { type: "message.created", message: bare }],
  ["nothing to delete", { type: "message.deleted", conversationId: "c1", messageId: 7 }],
  ["no list of reactions", { type: "reaction.set", conversationId: "c1", messageId: "m1" }],
  ["nobody types", { type: "typing", conversationId: "c1" }],
  [
    "a conversation of no known kind",
    { type: "conversation.upserted", conversation: { id: "c1", title: "" } },
  ],
  ["a call", { type: "call.ringing", conversationId: "c1", call: {} }],
])("dropped: %s", (_case, event) => {
  expect(readChatEvent(event)).toBeNull();
});

test("a conversation keeps its place in the list even when its last message is broken", () => {
  const conversation = { id: "c1", kind: "group", title: "Севаки", lastMessage: { id: "m1" } };
  expect(readChatEvent({ type: "conversation.upserted", conversation })).toEqual({
    type: "conversation.upserted",
    conversation: { ...conversation, lastMessage: null, membersCount: 0, unreadCount: 0 },
  });
});
