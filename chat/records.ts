/** Times are ISO 8601 texts in UTC with milliseconds. */

export type UserRef = { id: string; name: string; avatarUrl?: string | null };

/** Someone to invite: a member with whom there is a direct conversation. */
export type ChatPerson = UserRef;

export type ChatRole = "owner" | "admin" | "member";

export type ChatMember = { user: UserRef; role: ChatRole; joinedAt: string };

export type ChatCompanion = UserRef & { lastSeenAt: string | null };

export type ChatConversation = {
  id: string;
  kind: "direct" | "group" | "channel";
  /** The companion's name in a direct conversation. */
  title: string;
  description?: string | null;
  visibility: "private" | "public";
  avatarUrl: string | null;
  /** Direct conversations only. */
  companion?: ChatCompanion;
  membersCount: number;
  /** Comes with the conversation's detail only. */
  members?: ChatMember[];
  myRole: ChatRole;
  canWrite: boolean;
  muted: boolean;
  pinned: boolean;
  /** The portal's own news channel. */
  official?: boolean;
  isConference?: boolean;
  /** "request": a chat request that the member has not answered yet. */
  state?: string;
  unreadCount: number;
  lastMessage?: ChatMessage | null;
  lastMessageAt?: string | null;
};

export type ChatConversationDetail = ChatConversation & {
  members: ChatMember[];
  /** One page, oldest first. */
  messages: ChatMessage[];
  hasMore: boolean;
};

export type ChatReplyQuote = {
  id: string;
  authorName: string;
  body: string;
  attachmentKind: string | null;
};

export type ChatMessage = {
  id: string;
  conversationId: string;
  author: UserRef;
  /** Empty for attachments alone and for a deleted message. */
  body: string;
  replyTo: ChatReplyQuote | null;
  attachments: ChatAttachment[];
  reactions: ChatReaction[];
  createdAt: string;
  editedAt?: string | null;
  deletedAt?: string | null;
  readByOthers: boolean;
  forwardedFrom?: string | null;
};

export type ChatAttachment = {
  id: string;
  /**
   * "image", "file" and "voice" are sent by members; "call", "story", "notice", "listing",
   * "contact", "assistant", "work", "vacancy", "stay" and "moment" are cards. Others may come.
   */
  kind: string;
  url: string | null;
  previewUrl: string | null;
  title?: string | null;
  subtitle?: string | null;
  mimeType?: string | null;
  sizeBytes?: number | null;
  width?: number | null;
  height?: number | null;
  durationSec?: number | null;
  /** Levels from 0 to 100. */
  waveform?: number[] | null;
  sourceService?: string | null;
  sourceId?: string | null;
};

export type ChatReaction = { emoji: string; count: number; mine: boolean };

export type ChatUploadKind = "image" | "file" | "voice";

export type ChatUploadResult = {
  kind: ChatUploadKind;
  url: string;
  key: string;
  mimeType: string;
  sizeBytes: number;
  width?: number | null;
  height?: number | null;
};

export type ChatAttachmentInput = ChatUploadResult & {
  /** The file's name; files only. */
  title?: string;
  /** Whole seconds, at least 1; voice only. */
  durationSec?: number;
  /** Up to 40 levels from 0 to 100; voice only. */
  waveform?: number[];
};

/** Holds a text, an attachment, or both. */
export type ChatSendRequest = {
  body?: string;
  replyToId?: string;
  attachments?: ChatAttachmentInput[];
};

export type ChatCreateRequest =
  | { kind: "direct"; userId: string }
  | { kind: "group"; title: string; memberIds: string[]; communityId?: string }
  | { kind: "channel"; title: string; communityId: string; description?: string };

export type ConversationUpdate = {
  title: string;
  description: string;
  visibility: "private" | "public";
};

export type ChatConversationsReply = { conversations: ChatConversation[]; requestsCount: number };

export type ChatRequest = {
  conversation: { id: string };
  from: UserRef;
  message: { body: string } | null;
  createdAt: string;
  /** Starts folded away. */
  lowTrust: boolean;
};

export type ChannelCommunity = {
  /** Only an "active" community, one that is confirmed, may have channels. */
  community: { id: string; name: string; status: string };
  channels: { title: string }[];
};

export type DiscoverItem = {
  conversation: {
    id: string;
    kind: "group" | "channel";
    title: string;
    avatarUrl: string | null;
    membersCount: number;
  };
  joined: boolean;
};

/** How far a member has read, as the event stream reports it. */
export type ChatReadEvent = { conversationId: string; userId: string; lastReadAt: string };
