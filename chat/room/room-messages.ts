import type { ChatEvent } from "../chat-events";
import type {
  ChatAttachmentInput,
  ChatConversation,
  ChatMessage,
  ChatReaction,
  ChatReplyQuote,
  UserRef,
} from "../records";

/**
 * The messages of an open room: the server's, oldest first, and the copies of those being sent. Every change
 * gives a new list, or the same one when nothing changed; messages that didn't change stay the same records.
 */
export type RoomMessages = readonly ChatMessage[];

const PENDING_PREFIX = "pending:";

export function isPendingMessage({ id }: Pick<ChatMessage, "id">): boolean {
  return id.startsWith(PENDING_PREFIX);
}

/** An id for what exists on this phone only: a message being sent, a file being uploaded. */
export function newLocalId(now = Date.now(), random = Math.random()): string {
  return `${now}-${random.toString(36).slice(2, 8)}`;
}

export function replyQuoteOf({ id, author, body, attachments }: ChatMessage): ChatReplyQuote {
  return { id, authorName: author.name, body, attachmentKind: attachments[0]?.kind ?? null };
}

/** The copy that the room shows while the message is on its way. */
export function buildPendingMessage({
  seed,
  conversationId,
  author,
  body,
  now,
  attachments = [],
  replyTo = null,
}: {
  seed: string;
  conversationId: string;
  author: UserRef;
  body: string;
  now: Date;
  attachments?: readonly ChatAttachmentInput[];
  replyTo?: ChatReplyQuote | null;
}): ChatMessage {
  const id = PENDING_PREFIX + seed;
  return {
    id,
    conversationId,
    author,
    body,
    replyTo,
    attachments: attachments.map((input, index) => ({
      id: `${id}-att-${index}`,
      kind: input.kind,
      url: input.url,
      previewUrl: input.url,
      title: input.title,
      mimeType: input.mimeType,
      sizeBytes: input.sizeBytes,
      width: input.width,
      height: input.height,
      durationSec: input.durationSec,
      waveform: input.waveform,
    })),
    reactions: [],
    createdAt: now.toISOString(),
    readByOthers: false,
  };
}

/** What an older page is asked with: the time of the oldest message that the server has. */
export function olderPageCursor(messages: RoomMessages): string | null {
  return messages.find((message) => !isPendingMessage(message))?.createdAt ?? null;
}

export function prependOlder(messages: RoomMessages, page: RoomMessages): RoomMessages {
  const held = new Set(messages.map(({ id }) => id));
  const older = page.filter(({ id }) => !held.has(id));
  return older.length > 0 ? [...older, ...messages] : messages;
}

export function applyRoomEvent(
  messages: RoomMessages,
  event: ChatEvent,
  conversationId: string,
): RoomMessages {
  if (!("conversationId" in event) || event.conversationId !== conversationId) return messages;
  switch (event.type) {
    case "message.created":
      return withArrived(messages, event.message);
    case "message.updated":
      return withMessage(messages, event.message.id, (held) =>
        isOutdated(event.message, held) ? held : event.message,
      );
    case "message.deleted":
      return withMessage(messages, event.messageId, (message) => ({
        ...message,
        body: "",
        attachments: [],
        reactions: [],
        deletedAt: message.deletedAt ?? new Date().toISOString(),
      }));
    case "reaction.set":
      return withReactions(messages, event.messageId, () => event.reactions);
    default:
      return messages;
  }
}

/** The held conversation with what its members may have changed since. */
export function applyConversationMeta(held: ChatConversation, fresh: ChatConversation): ChatConversation {
  const { title, description, visibility, avatarUrl, membersCount, members, myRole, canWrite } = fresh;
  return { ...held, title, description, visibility, avatarUrl, membersCount, members, myRole, canWrite };
}

/** Marks the author's messages up to that moment as read; a mark is never taken back. */
export function applyReadByOther(messages: RoomMessages, authorId: string, lastReadAt: string): RoomMessages {
  const readUpTo = Date.parse(lastReadAt);
  const isNewlyRead = (message: ChatMessage) =>
    !message.readByOthers &&
    message.author.id === authorId &&
    !isPendingMessage(message) &&
    Date.parse(message.createdAt) <= readUpTo;
  if (!messages.some(isNewlyRead)) return messages;
  return messages.map((message) => (isNewlyRead(message) ? { ...message, readByOthers: true } : message));
}

export function withReactions(
  messages: RoomMessages,
  messageId: string,
  change: (reactions: ChatReaction[]) => ChatReaction[],
): RoomMessages {
  return withMessage(messages, messageId, (message) => ({
    ...message,
    reactions: change(message.reactions),
  }));
}

/** Everyone sees the messages in the order of the server's times, whenever each one came. */
function withArrived(messages: RoomMessages, message: ChatMessage): RoomMessages {
  if (findById(messages, message.id)) return messages;
  const time = Date.parse(message.createdAt);
  const before = messages.findLastIndex(
    (other) => !isPendingMessage(other) && !(Date.parse(other.createdAt) > time),
  );
  return [...messages.slice(0, before + 1), message, ...messages.slice(before + 1)];
}

/** A deletion is final, and of two edits the later one stands: the late answer to an edit undoes neither. */
function isOutdated(message: ChatMessage, held: ChatMessage): boolean {
  if (held.deletedAt) return !message.deletedAt;
  return editTime(message) < editTime(held);
}

const editTime = ({ editedAt }: ChatMessage) => Date.parse(editedAt ?? "") || 0;

function withMessage(
  messages: RoomMessages,
  id: string,
  change: (message: ChatMessage) => ChatMessage,
): RoomMessages {
  const message = findById(messages, id);
  if (!message) return messages;
  const changed = change(message);
  if (changed === message) return messages;
  return messages.map((other) => (other === message ? changed : other));
}

/** Searched from the end, where nearly everything happens. */
function findById(messages: RoomMessages, id: string): ChatMessage | undefined {
  for (let index = messages.length - 1; index >= 0; index--) {
    const message = messages[index];
    if (message?.id === id) return message;
  }
  return undefined;
}
