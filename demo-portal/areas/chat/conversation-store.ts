/*
 * Keeps the conversations in memory and works out how each member sees them. Other chat code gets
 * the stored objects themselves and changes them in place, then asks the store to send events.
 * These are built for each receiver by view and viewMessage, as unread counts, rights and
 * reactions differ from member to member, and they pass over those for whom the conversation is
 * hidden. The functions after the class hold the rules for requests, writing and reading.
 */
import { randomUUID } from "node:crypto";

import type { ChatEvent } from "@/chat/chat-events";
import type {
  ChatConversation,
  ChatMember,
  ChatMessage,
  ChatReaction,
  ChatReplyQuote,
  ChatRole,
  ConversationUpdate,
} from "@/chat/records";

import type { Portal } from "../../portal";
import { PortalError } from "../../server/portal-error";

export type Membership = {
  role: ChatRole;
  joinedAt: string;
  muted: boolean;
  pinned: boolean;
  /** Up to when the member has read; empty before the first time. */
  lastReadAt: string;
  /** The other side of a direct conversation that hasn't been written in, or was declined. */
  hidden: boolean;
};

/**
 * People and quoted messages are kept as ids and looked up at each view, so a changed name or an
 * edited original shows in older messages too.
 */
export type StoredMessage = Pick<ChatMessage, "id" | "body" | "attachments" | "createdAt"> & {
  authorId: string;
  replyToId: string | null;
  editedAt: string | null;
  deletedAt: string | null;
  forwardedFrom: string | null;
  /**
   * Emoji by user id, which allows each member one reaction to a message.
   */
  reactions: Map<string, string>;
};

export type StoredConversation = {
  id: string;
  kind: ChatConversation["kind"];
  /**
   * Not shown for a direct conversation: view puts the companion's name in its place, and their
   * picture in that of the avatar.
   */
  title: string;
  description: string | null;
  visibility: ConversationUpdate["visibility"];
  /**
   * What portal.files.url turns into an address when the conversation is viewed, not the address
   * itself.
   */
  avatar: string | null;
  official: boolean;
  isConference: boolean;
  communityId: string | null;
  /** A direct conversation between strangers, until the other side has accepted it. */
  request: { fromId: string; status: "draft" | "pending" | "declined" } | null;
  /** One side of a direct conversation has blocked the other. */
  isBlocked: boolean;
  /**
   * By user id. A direct conversation needs a second member here, or companionOf throws.
   */
  members: Map<string, Membership>;
  /** Oldest first, no two with the same time. */
  messages: StoredMessage[];
};

/** All conversations, and how each member sees them. */
export class ConversationStore {
  private conversations = new Map<string, StoredConversation>();

  constructor(private readonly portal: Portal) {}

  reset(conversations: StoredConversation[]): void {
    // Replaces the whole map. A conversation that someone still holds from before can't be found
    // here any more, and changes to it show nowhere.
    this.conversations = new Map(conversations.map((conversation) => [conversation.id, conversation]));
  }

  add(conversation: StoredConversation): void {
    this.conversations.set(conversation.id, conversation);
  }

  remove(id: string): void {
    this.conversations.delete(id);
  }

  all(): StoredConversation[] {
    return [...this.conversations.values()];
  }

  /** Those that the member takes part in, open requests to them included. */
  of(userId: string): StoredConversation[] {
    // The comparison with false matters: for someone who isn't a member the value is undefined,
    // and a plain negation would let the conversation through.
    return this.all().filter(({ members }) => members.get(userId)?.hidden === false);
  }

  find(id: string): StoredConversation {
    const conversation = this.conversations.get(id);
    if (!conversation) throw new PortalError(404, "Беседа не найдена");
    return conversation;
  }

  /** The conversation and the member's place in it; refused to everyone else. */
  enter(id: string, userId: string): { conversation: StoredConversation; me: Membership } {
    const conversation = this.find(id);
    const me = conversation.members.get(userId);
    // A hidden place counts as none, so the other side of a draft is refused like a stranger.
    if (!me || me.hidden) throw new PortalError(403, "Вы не участвуете в этой беседе");
    return { conversation, me };
  }

  /**
   * Takes the two in either order and pays no heed to hidden, so openDirect finds a conversation
   * that one of them doesn't see instead of making a second.
   */
  findDirect(one: string, other: string): StoredConversation | null {
    const found = this.all().find(
      ({ kind, members }) => kind === "direct" && members.has(one) && members.has(other),
    );
    return found ?? null;
  }

  /** Those with whom the member has a direct conversation that both agreed to. */
  companionsOf(userId: string): string[] {
    return this.of(userId)
      .filter(({ kind, request, isBlocked }) => kind === "direct" && request === null && !isBlocked)
      .map((conversation) => companionOf(conversation, userId));
  }

  findMessage(id: string, userId: string): { conversation: StoredConversation; message: StoredMessage } {
    // Searches just what the member can see. The id of a message elsewhere gives the same 404 as
    // one that doesn't exist.
    for (const conversation of this.of(userId)) {
      const message = conversation.messages.find((candidate) => candidate.id === id);
      if (message) return { conversation, message };
    }
    throw new PortalError(404, "Сообщение не найдено");
  }

  send(
    conversation: StoredConversation,
    userIds: Iterable<string>,
    event: (userId: string) => ChatEvent,
  ): void {
    for (const userId of userIds) {
      // Someone who is no longer among the members isn't skipped, as undefined isn't true. That
      // way a member already taken out can still be told of the removal.
      if (conversation.members.get(userId)?.hidden) continue;
      this.portal.events.send(userId, () => event(userId));
    }
  }

  /** Tells the members what has become of the conversation; one who hasn't answered a request isn't told. */
  sendChanged(
    conversation: StoredConversation,
    userIds: Iterable<string> = conversation.members.keys(),
  ): void {
    const told = [...userIds].filter((userId) => !isRequestTo(conversation, userId));
    this.send(conversation, told, (userId) => ({
      type: "conversation.upserted",
      conversation: this.view(conversation, userId),
    }));
  }

  sendRemoved(conversation: StoredConversation, userIds: Iterable<string>): void {
    this.send(conversation, userIds, () => ({
      type: "conversation.removed",
      conversationId: conversation.id,
    }));
  }

  sendTyping(conversation: StoredConversation, userId: string): void {
    const others = [...conversation.members.keys()].filter((id) => id !== userId);
    const { id, name } = this.portal.members.ref(userId);
    const user = { id, name };
    this.send(conversation, others, () => ({ type: "typing", conversationId: conversation.id, user }));
  }

  sendMessage(
    type: "message.created" | "message.updated",
    conversation: StoredConversation,
    message: StoredMessage,
  ): void {
    // Each member needs a view of their own, because reactions mark which one is theirs.
    this.send(conversation, conversation.members.keys(), (userId) => ({
      type,
      conversationId: conversation.id,
      message: this.viewMessage(conversation, message, userId),
    }));
  }

  view(conversation: StoredConversation, userId: string): ChatConversation {
    const { id, kind, description, visibility, official, isConference, members, messages } = conversation;
    // Undefined for someone who isn't a member. The view still works: the role falls back to
    // "member", muted and pinned to false, and canWrite refuses.
    const me = members.get(userId);
    const last = messages.at(-1);
    const common = {
      id,
      kind,
      description,
      visibility,
      official,
      isConference,
      membersCount: members.size,
      myRole: me?.role ?? "member",
      canWrite: canWrite(conversation, userId),
      muted: me?.muted ?? false,
      pinned: me?.pinned ?? false,
      unreadCount: unreadCount(conversation, userId),
      lastMessage: last ? this.viewMessage(conversation, last, userId) : null,
      lastMessageAt: last?.createdAt ?? null,
      ...(isRequestTo(conversation, userId) ? { state: "request" } : {}),
    };
    if (kind !== "direct") {
      const avatarUrl = conversation.avatar ? this.portal.files.url(conversation.avatar) : null;
      return { ...common, title: conversation.title, avatarUrl };
    }
    const companion = this.portal.members.ref(companionOf(conversation, userId));
    return {
      ...common,
      title: companion.name,
      avatarUrl: companion.avatarUrl ?? null,
      companion: { ...companion, lastSeenAt: this.lastSeenAt(companion.id) },
    };
  }

  viewMembers(conversation: StoredConversation): ChatMember[] {
    return [...conversation.members].map(([userId, { role, joinedAt }]) => ({
      user: this.portal.members.ref(userId),
      role,
      joinedAt,
    }));
  }

  viewMessage(conversation: StoredConversation, message: StoredMessage, userId: string): ChatMessage {
    const { id, body, attachments, createdAt, editedAt, deletedAt, forwardedFrom, authorId } = message;
    return {
      id,
      conversationId: conversation.id,
      body,
      attachments,
      createdAt,
      editedAt,
      deletedAt,
      forwardedFrom,
      author: this.portal.members.ref(authorId),
      replyTo: this.quote(conversation, message.replyToId),
      reactions: viewReactions(message, userId),
      readByOthers: isReadByOthers(conversation, message),
    };
  }

  /** Nobody is signed in as a member who answers by herself, so she does. */
  isAlone(userId: string): boolean {
    // Depends on who is online at this moment, so code that waits has to ask again afterwards.
    return this.portal.members.get(userId).answersAlone && !this.portal.events.isOnline(userId);
  }

  private quote(conversation: StoredConversation, id: string | null): ChatReplyQuote | null {
    // Looks in the same conversation alone. If the original isn't there, the reply is shown
    // without a quote.
    const message = id === null ? undefined : conversation.messages.find((candidate) => candidate.id === id);
    if (!message) return null;
    return {
      id: message.id,
      body: message.body,
      attachmentKind: message.attachments[0]?.kind ?? null,
      authorName: this.portal.members.ref(message.authorId).name,
    };
  }

  private lastSeenAt(userId: string): string | null {
    const { lastSeenAt, answersAlone } = this.portal.members.get(userId);
    // A member who answers by herself always seems to have been here just now, signed in or not.
    const seenAt = answersAlone || this.portal.events.isOnline(userId) ? Date.now() : lastSeenAt;
    return seenAt === null ? null : new Date(seenAt).toISOString();
  }
}

export function companionOf({ members }: StoredConversation, userId: string): string {
  // Takes the first member other than userId, so it makes sense for direct conversations and for
  // someone who belongs to them.
  const companion = [...members.keys()].find((id) => id !== userId);
  if (companion === undefined) throw new Error("A direct conversation has two members");
  return companion;
}

export function isRequestTo({ request }: StoredConversation, userId: string): boolean {
  // A draft isn't addressed to anyone yet, and a declined request no longer waits for an answer.
  return request?.status === "pending" && request.fromId !== userId;
}

export function canWrite(
  { kind, official, request, members, isBlocked }: StoredConversation,
  userId: string,
): boolean {
  const role = members.get(userId)?.role;
  if (role === undefined || isBlocked) return false;
  // Here the role alone decides, and requests are not looked at.
  if (official || kind === "channel") return role !== "member";
  // Bars both sides: the sender waits for the answer, and the other has to accept before writing.
  if (request?.status === "pending") return false;
  // After a refusal just the sender is barred. Whoever declined may still write, and post then
  // lifts the request.
  return request?.status !== "declined" || request.fromId !== userId;
}

export function viewReactions({ reactions }: StoredMessage, userId: string): ChatReaction[] {
  const emojis = [...reactions.values()];
  // Emojis appear in the order in which the map first holds them. Three members with A, B and A
  // give A with a count of 2, then B with 1.
  return [...new Set(emojis)].map((emoji) => ({
    emoji,
    count: emojis.filter((other) => other === emoji).length,
    mine: reactions.get(userId) === emoji,
  }));
}

function unreadCount({ members, messages }: StoredConversation, userId: string): number {
  const lastReadAt = members.get(userId)?.lastReadAt ?? "";
  let count = 0;
  // Goes back from the newest and stops at the first message already read, which is enough because
  // times rise through the list. Read up to 10:05, with messages at 10:04, 10:06 and 10:07 of
  // which the second is the member's own, the count is 1.
  for (let index = messages.length - 1; index >= 0; index -= 1) {
    const message = messages[index];
    // An equal time counts as read, since markRead can set exactly the time of the last message.
    if (!message || message.createdAt <= lastReadAt) break;
    if (message.authorId !== userId) count += 1;
  }
  return count;
}

/** The sender of a request isn't told whether it was read. */
function isReadByOthers({ members, request }: StoredConversation, message: StoredMessage): boolean {
  if (request !== null) return false;
  for (const [userId, { lastReadAt }] of members) {
    // One reader besides the author is enough, in a group as well.
    if (userId !== message.authorId && lastReadAt >= message.createdAt) return true;
  }
  return false;
}

/**
 * Makes a private conversation without a request or messages. Nobody can find it until it has been
 * given to add, so whatever should differ is best set before that.
 */
export function newConversation(
  kind: StoredConversation["kind"],
  title: string,
  members: Map<string, Membership>,
): StoredConversation {
  return {
    id: randomUUID(),
    kind,
    title,
    members,
    messages: [],
    description: null,
    visibility: "private",
    avatar: null,
    official: false,
    isConference: false,
    communityId: null,
    request: null,
    isBlocked: false,
  };
}

/**
 * Each member needs an object of their own from here, because reading and hiding change it in
 * place.
 */
export function newMembership(role: Membership["role"]): Membership {
  const joinedAt = new Date().toISOString();
  return { role, joinedAt, muted: false, pinned: false, lastReadAt: "", hidden: false };
}
