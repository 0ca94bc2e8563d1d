import type { ChatEvent } from "./chat-events";
import type {
  ChatAttachmentInput,
  ChatConversation,
  ChatMessage,
  ChatReaction,
  ChatReplyQuote,
  UserRef,
} from "./records";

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

/** The server's message goes to the end, unless the event stream brought it before. */
export function settlePendingMessage(
  messages: RoomMessages,
  pendingId: string,
  sent: ChatMessage,
): RoomMessages {
  return withArrived(dropPendingMessage(messages, pendingId), sent);
}

export function dropPendingMessage(messages: RoomMessages, pendingId: string): RoomMessages {
  return findById(messages, pendingId) ? messages.filter(({ id }) => id !== pendingId) : messages;
}

/**
 * What an older page is asked with: the time of the oldest message held, null when there is none. An answer
 * counts only while this is still the same; after a full load it would leave a gap.
 */
export function olderPageCursor(messages: RoomMessages): string | null {
  return messages.find((message) => !isPendingMessage(message))?.createdAt ?? null;
}

export function prependOlder(messages: RoomMessages, page: RoomMessages): RoomMessages {
  const held = new Set(messages.map(({ id }) => id));
  const older = page.filter(({ id }) => !held.has(id));
  return older.length > 0 ? [...older, ...messages] : messages;
}

/**
 * The list after the room's newest page was loaded. The answer is a picture of a moment during the load, so
 * what came or changed since the load began is kept: new messages after the answer's, then the pending ones.
 * Of loads that overlap, only the one that began last counts.
 */
export function mergeFullLoad({
  held,
  heldAtStart,
  answer,
}: {
  held: RoomMessages;
  /** The list of the moment when the request was sent. */
  heldAtStart: RoomMessages;
  answer: RoomMessages;
}): RoomMessages {
  const before = byId(heldAtStart);
  const current = byId(held);
  const answeredIds = new Set(answer.map(({ id }) => id));
  const [oldest] = answer;
  const came = held.filter(
    (message) =>
      !isPendingMessage(message) &&
      !before.has(message.id) &&
      !answeredIds.has(message.id) &&
      // Older pages that were loaded meanwhile go, like all older pages.
      !(oldest && Date.parse(message.createdAt) < Date.parse(oldest.createdAt)),
  );
  return [
    ...answer.map((answered) => {
      const now = current.get(answered.id);
      const merged = withChangesSince(before.get(answered.id), now, answered);
      // The same record isn't drawn again; every return to the app loads the room.
      return now && isSame(now, merged) ? now : merged;
    }),
    ...came,
    ...held.filter(isPendingMessage),
  ];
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
      return withMessage(messages, event.message.id, () => event.message);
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

function withArrived(messages: RoomMessages, message: ChatMessage): RoomMessages {
  return findById(messages, message.id) ? messages : [...messages, message];
}

function withMessage(
  messages: RoomMessages,
  id: string,
  change: (message: ChatMessage) => ChatMessage,
): RoomMessages {
  const message = findById(messages, id);
  if (!message) return messages;
  const changed = change(message);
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

function byId(messages: RoomMessages): Map<string, ChatMessage> {
  return new Map(messages.map((message) => [message.id, message]));
}

/** The answer's copy with the fields that changed here while it was on its way. */
function withChangesSince(
  before: ChatMessage | undefined,
  current: ChatMessage | undefined,
  answered: ChatMessage,
): ChatMessage {
  if (!current || current === before) return answered;
  // It came while the answer was on its way, and so did whatever changed it. Only a read mark can have come
  // too early: for its copy that was still being sent.
  if (!before) return { ...current, readByOthers: current.readByOthers || answered.readByOthers };
  const newer = <Field extends keyof ChatMessage>(field: Field) =>
    (current[field] === before[field] ? answered : current)[field];
  return {
    ...answered,
    body: newer("body"),
    attachments: newer("attachments"),
    reactions: newer("reactions"),
    editedAt: newer("editedAt"),
    deletedAt: newer("deletedAt"),
    readByOthers: newer("readByOthers"),
  };
}

function isSame(a: unknown, b: unknown): boolean {
  return a === b || JSON.stringify(a) === JSON.stringify(b);
}
