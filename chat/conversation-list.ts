import type { ChatEvent } from "./chat-events";
import type { ChatConversation } from "./records";

/** A list in the order of the chats tab, as `sortConversations` gives it. */
export type ConversationList = readonly ChatConversation[];

/** The official channel, then pinned ones, then the latest activity first. */
export function sortConversations(list: ConversationList): ChatConversation[] {
  return list
    .map((conversation) => ({ conversation, activity: activityOf(conversation) }))
    .sort((a, b) => rankOf(a.conversation) - rankOf(b.conversation) || b.activity - a.activity)
    .map(({ conversation }) => conversation);
}

/** The list after one event: the same one when nothing changed. */
export function applyListEvent(list: ConversationList, event: ChatEvent, myUserId: string): ConversationList {
  switch (event.type) {
    case "conversation.upserted": {
      const others = list.filter(({ id }) => id !== event.conversation.id);
      return withPlaced(others, event.conversation, others.length);
    }
    case "conversation.removed":
      return list.some(({ id }) => id === event.conversationId)
        ? list.filter(({ id }) => id !== event.conversationId)
        : list;
    case "message.created": {
      const { message } = event;
      const index = list.findIndex(({ id }) => id === event.conversationId);
      const entry = list[index];
      // The list may have been loaded with this message in it already, which then is counted too.
      if (!entry || entry.lastMessage?.id === message.id || isBefore(message.createdAt, entry)) return list;
      const isOwn = message.author.id === myUserId;
      const changed = {
        ...entry,
        lastMessage: message,
        lastMessageAt: message.createdAt,
        unreadCount: entry.unreadCount + (isOwn ? 0 : 1),
      };
      return withPlaced(
        list.filter((other) => other !== entry),
        changed,
        index,
      );
    }
    case "message.updated":
      return withEntry(list, event.conversationId, (entry) =>
        entry.lastMessage?.id === event.message.id ? { ...entry, lastMessage: event.message } : entry,
      );
    case "message.deleted":
      return withEntry(list, event.conversationId, (entry) => {
        const { lastMessage } = entry;
        if (lastMessage?.id !== event.messageId) return entry;
        const deletedAt = new Date().toISOString();
        return { ...entry, lastMessage: { ...lastMessage, body: "", attachments: [], deletedAt } };
      });
    case "read":
      if (event.userId !== myUserId) return list;
      return withEntry(list, event.conversationId, (entry) =>
        // What came after that reading is still unread.
        entry.unreadCount === 0 || isBefore(event.lastReadAt, entry) ? entry : { ...entry, unreadCount: 0 },
      );
    default:
      return list;
  }
}

/** Unread messages outside muted conversations. */
export function totalUnread(list: ConversationList): number {
  return list.reduce((total, { muted, unreadCount }) => total + (muted ? 0 : unreadCount), 0);
}

function activityOf({ lastMessageAt, lastMessage }: ChatConversation): number {
  return Date.parse(lastMessageAt ?? lastMessage?.createdAt ?? "") || 0;
}

/** Whether the conversation holds a newer message than that time. */
function isBefore(time: string, conversation: ChatConversation): boolean {
  return Date.parse(time) < activityOf(conversation);
}

function rankOf({ official, pinned }: ChatConversation): number {
  return (official ? 0 : 2) + (pinned ? 0 : 1);
}

/**
 * The ordered list with one more conversation in its place. Sorting anew would read the time of every
 * conversation for every message. `from` is where it stood: among equals it keeps its place.
 */
function withPlaced(
  others: ConversationList,
  conversation: ChatConversation,
  from: number,
): ChatConversation[] {
  const activity = activityOf(conversation);
  const follows = (other: ChatConversation, index: number) => {
    const order = rankOf(conversation) - rankOf(other) || activityOf(other) - activity;
    return order < 0 || (order === 0 && index >= from);
  };
  const index = others.findIndex(follows);
  const place = index === -1 ? others.length : index;
  return [...others.slice(0, place), conversation, ...others.slice(place)];
}

function withEntry(
  list: ConversationList,
  id: string,
  change: (entry: ChatConversation) => ChatConversation,
): ConversationList {
  const entry = list.find((candidate) => candidate.id === id);
  const changed = entry && change(entry);
  return changed && changed !== entry ? list.map((other) => (other === entry ? changed : other)) : list;
}
