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

/** With every field filled. */
export const FULL_MESSAGE = messageAt(2, {
  replyTo: { id: "m1", authorName: "Анна", body: "Где вы?", attachmentKind: "image" },
  attachments: [
    {
      id: "a1",
      kind: "voice",
      url: "https://portal.test/a1",
      previewUrl: "https://portal.test/a1.png",
      title: "Запись",
      subtitle: "Вечер",
      mimeType: "audio/mp4",
      sizeBytes: 9000,
      width: 300,
      height: 200,
      durationSec: 12,
      waveform: [10, 90],
      sourceService: "chat",
      sourceId: "s1",
    },
  ],
  reactions: [
    { emoji: "🙏", count: 2, mine: true },
    { emoji: "🔥", count: 1, mine: false },
  ],
  editedAt: timeAt(3),
  deletedAt: null,
  forwardedFrom: "Мария",
});

export const FULL_CONVERSATION = conversationOf({
  description: "О главном",
  companion: { ...IVAN, lastSeenAt: timeAt(0) },
  official: false,
  isConference: false,
  state: "request",
  unreadCount: 3,
  lastMessage: FULL_MESSAGE,
  lastMessageAt: FULL_MESSAGE.createdAt,
  members: null,
});
