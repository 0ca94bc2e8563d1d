import type { ChatConversation, ChatMessage, UserRef } from "./records";

/** For tests: records as the server sends them. Minutes count from ten o'clock of one day. */

export const ANNA: UserRef = { id: "anna", name: "Анна", avatarUrl: null };
export const IVAN: UserRef = { id: "ivan", name: "Иван", avatarUrl: null };

export const timeAt = (minute: number) => new Date(Date.UTC(2024, 2, 1, 10, minute)).toISOString();

export function messageAt(minute: number, fields: Partial<ChatMessage> = {}): ChatMessage {
  return {
    id: `m${minute}`,
    conversationId: "c1",
    author: IVAN,
    body: `текст ${minute}`,
    replyTo: null,
    attachments: [],
    reactions: [],
    createdAt: timeAt(minute),
    readByOthers: false,
    ...fields,
  };
}

export function conversationOf(fields: Partial<ChatConversation> = {}): ChatConversation {
  return {
    id: "c1",
    kind: "direct",
    title: "Иван",
    visibility: "private",
    avatarUrl: null,
    membersCount: 2,
    myRole: "member",
    canWrite: true,
    muted: false,
    pinned: false,
    unreadCount: 0,
    ...fields,
  };
}
