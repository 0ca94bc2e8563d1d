/*
 * Feeds raw stream events to `readChatEvent` and checks which are taken in and which give null.
 * Extra fields and a half broken message are tolerated, while an event without a field that its
 * type can't do without is dropped.
 */
import { readChatEvent } from "./chat-events";
import { conversationOf, messageAt } from "./fake-records";

const message = messageAt(1);

test.each([
  { type: "conversation.upserted", conversation: conversationOf({ lastMessage: message }) },
  { type: "conversation.removed", conversationId: "c1" },
  { type: "message.created", conversationId: "c1", message },
  { type: "message.updated", conversationId: "c1", message },
  { type: "message.deleted", conversationId: "c1", messageId: "m1" },
  { type: "reaction.set", conversationId: "c1", messageId: "m1", reactions: [] },
  { type: "read", conversationId: "c1", userId: "ivan", lastReadAt: message.createdAt },
  { type: "typing", conversationId: "c1", user: { id: "ivan", name: "Иван" } },
])("$type is taken in, with whatever a later portal adds", (event) => {
  // The unknown field must not make the event fail, or an app already installed would go deaf when
  // the portal adds one.
  expect(readChatEvent({ ...event, added: 1 })).toMatchObject(event);
});

test("a message that is half broken isn't lost", () => {
  const { id, createdAt } = message;
  // The null entry must go alone: the sound reaction after it is kept, hence `slice(1)` below.
  const reactions = [null, { emoji: "🙏", count: 1, mine: false }];
  // Only the id, the time and the reactions are given; text, attachments and author have to be
  // filled in by the schema.
  const event = { type: "message.created", conversationId: "c1", message: { id, createdAt, reactions } };
  expect(readChatEvent(event)).toMatchObject({
    message: { id, body: "", attachments: [], reactions: reactions.slice(1), author: { name: "Участник" } },
  });
});

// An id given as the number 7 isn't turned into text, and a missing list of reactions isn't read
// as an empty one, which would wipe those on the screen.
test.each([
  ["no message", { type: "message.created", conversationId: "c1" }],
  [
    "no message id",
    { type: "message.updated", conversationId: "c1", message: { ...message, id: undefined } },
  ],
  ["no conversation", { type: "message.created", message }],
  ["nothing to delete", { type: "message.deleted", conversationId: "c1", messageId: 7 }],
  ["no list of reactions", { type: "reaction.set", conversationId: "c1", messageId: "m1" }],
  ["nobody types", { type: "typing", conversationId: "c1" }],
  ["a call", { type: "call.ringing", conversationId: "c1", call: {} }],
])("dropped: %s", (_case, event) => {
  expect(readChatEvent(event)).toBeNull();
});
