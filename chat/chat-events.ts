import type {
  ChatAttachment,
  ChatConversation,
  ChatMessage,
  ChatReaction,
  ChatReadEvent,
  ChatReplyQuote,
  UserRef,
} from "./records";

import type { ChatStreamEvent } from "@/shell/stream/chat-stream-context";

export type ChatTypingEvent = {
  type: "typing";
  conversationId: string;
  user: Pick<UserRef, "id" | "name">;
};

export type ChatEvent =
  | { type: "conversation.upserted"; conversation: ChatConversation }
  | { type: "conversation.removed"; conversationId: string }
  | { type: "message.created" | "message.updated"; conversationId: string; message: ChatMessage }
  | { type: "message.deleted"; conversationId: string; messageId: string }
  | { type: "reaction.set"; conversationId: string; messageId: string; reactions: ChatReaction[] }
  | ({ type: "read" } & ChatReadEvent)
  | ChatTypingEvent;

/** Null for events of calls, unknown ones and those without the fields that their type needs. */
export function readChatEvent(event: ChatStreamEvent): ChatEvent | null {
  const { type } = event;
  if (type === "conversation.upserted") {
    const conversation = readConversation(event.conversation);
    return conversation && { type, conversation };
  }
  const { conversationId, messageId } = event;
  if (!isId(conversationId)) return null;
  switch (type) {
    case "conversation.removed":
      return { type, conversationId };
    case "message.created":
    case "message.updated": {
      const message = readMessage(event.message, conversationId);
      return message && { type, conversationId, message };
    }
    case "message.deleted":
      return isId(messageId) ? { type, conversationId, messageId } : null;
    case "reaction.set":
      if (!isId(messageId) || !Array.isArray(event.reactions)) return null;
      return { type, conversationId, messageId, reactions: listOf(event.reactions, isReaction) };
    case "read": {
      const { userId, lastReadAt } = event;
      if (!isId(userId)) return null;
      return { type, conversationId, userId, lastReadAt: textOf(lastReadAt) };
    }
    case "typing": {
      const { user } = event;
      return isPerson(user) ? { type, conversationId, user } : null;
    }
    default:
      return null;
  }
}

/** What no screen can do without is checked; what it can is filled in, so that no message is lost for it. */
function readMessage(value: unknown, conversationId: string): ChatMessage | null {
  if (!isRecord(value) || !isSignedMessage(value)) return null;
  return {
    ...value,
    conversationId,
    body: textOf(value.body),
    replyTo: isReplyQuote(value.replyTo) ? value.replyTo : null,
    attachments: listOf(value.attachments, isAttachment),
    reactions: listOf(value.reactions, isReaction),
  };
}

function readConversation(value: unknown): ChatConversation | null {
  if (!isRecord(value) || !isNamedConversation(value)) return null;
  return {
    ...value,
    membersCount: countOf(value.membersCount),
    unreadCount: countOf(value.unreadCount),
    lastMessage: readMessage(value.lastMessage, value.id),
  };
}

type Fields = { [field: string]: unknown };
type SignedMessage = Omit<ChatMessage, "conversationId" | "body" | "replyTo" | "attachments" | "reactions">;
type NamedConversation = Omit<ChatConversation, "membersCount" | "unreadCount" | "lastMessage">;

const isRecord = (value: unknown): value is Fields =>
  typeof value === "object" && value !== null && !Array.isArray(value);
const isId = (value: unknown): value is string => typeof value === "string" && value !== "";
const textOf = (value: unknown) => (typeof value === "string" ? value : "");
const countOf = (value: unknown) => (typeof value === "number" && value > 0 ? value : 0);

function listOf<T>(value: unknown, isEntry: (entry: unknown) => entry is T): T[] {
  return Array.isArray(value) ? value.filter(isEntry) : [];
}

function isSignedMessage(value: Fields): value is Fields & SignedMessage {
  return isId(value.id) && isPerson(value.author) && isId(value.createdAt);
}

function isNamedConversation(value: Fields): value is Fields & NamedConversation {
  const { id, kind, title } = value;
  return (
    isId(id) && (kind === "direct" || kind === "group" || kind === "channel") && typeof title === "string"
  );
}

function isPerson(value: unknown): value is UserRef {
  return isRecord(value) && isId(value.id) && typeof value.name === "string";
}

function isReplyQuote(value: unknown): value is ChatReplyQuote {
  return isRecord(value) && typeof value.authorName === "string" && typeof value.body === "string";
}

function isAttachment(value: unknown): value is ChatAttachment {
  return isRecord(value) && isId(value.id) && typeof value.kind === "string";
}

function isReaction(value: unknown): value is ChatReaction {
  return isRecord(value) && isId(value.emoji) && typeof value.count === "number";
}
