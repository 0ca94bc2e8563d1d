import * as v from "valibot";

import {
  amount,
  count,
  flag,
  id,
  maybe,
  oneOf,
  orNull,
  rows,
  shownRows,
  text,
  textOr,
  time,
} from "@/shell/api/schema";

/**
 * What the portal tells of chats. A field that a row can't do without costs the row; for any other a value stands
 * in. Rights that it doesn't tell of are tried: it refuses them itself. Times are ISO 8601 texts in UTC.
 */

const NAMELESS = "Участник";
const NAMELESS_CONVERSATION = "Беседа";
const address = orNull(v.string());

export const userRefSchema = v.object({ id, name: textOr(NAMELESS), avatarUrl: maybe(v.string()) });
/** The words of someone unknown are still worth reading. */
const authorSchema = v.fallback(v.object({ ...userRefSchema.entries, id: text }), { id: "", name: NAMELESS });

/** A senseless one would make the picture take the whole room. */
const pictureSide = v.pipe(amount, v.maxValue(100_000));

const attachmentSchema = v.object({
  id,
  /**
   * "image", "file" and "voice" are sent by members; "call", "story", "notice", "listing",
   * "contact", "assistant", "work", "vacancy", "stay" and "moment" are cards. Others may come.
   */
  kind: text,
  url: address,
  previewUrl: address,
  title: maybe(v.string()),
  subtitle: maybe(v.string()),
  mimeType: maybe(v.string()),
  sizeBytes: maybe(amount),
  width: maybe(pictureSide),
  height: maybe(pictureSide),
  durationSec: maybe(amount),
  /** Levels from 0 to 100. */
  waveform: maybe(v.array(amount)),
  sourceService: maybe(v.string()),
  sourceId: maybe(v.string()),
});

const reactionSchema = v.object({ emoji: id, count: v.fallback(amount, 1), mine: flag });
export const reactionsSchema = rows(reactionSchema);

const replyQuoteSchema = v.object({
  id: text,
  authorName: textOr(NAMELESS),
  body: text,
  attachmentKind: orNull(v.string()),
});

export const messageSchema = v.object({
  id,
  conversationId: text,
  author: authorSchema,
  /** Empty for attachments alone and for a deleted message. */
  body: text,
  replyTo: orNull(replyQuoteSchema),
  attachments: v.fallback(rows(attachmentSchema), []),
  reactions: v.fallback(reactionsSchema, []),
  createdAt: time,
  editedAt: maybe(v.string()),
  deletedAt: maybe(v.string()),
  readByOthers: flag,
  forwardedFrom: maybe(v.string()),
});

const ROLES = ["member", "admin", "owner"] as const;

const memberSchema = v.object({ user: userRefSchema, role: oneOf(ROLES), joinedAt: text });

export const conversationSchema = v.object({
  id,
  kind: oneOf(["group", "direct", "channel"]),
  /** The companion's name in a direct conversation. */
  title: textOr(NAMELESS_CONVERSATION),
  description: maybe(v.string()),
  /** Null for one that this app doesn't know, and so mustn't replace. */
  visibility: orNull(v.picklist(["private", "public"])),
  avatarUrl: address,
  /** Direct conversations only. */
  companion: maybe(v.object({ ...userRefSchema.entries, lastSeenAt: orNull(v.string()) })),
  membersCount: count,
  /** Comes with the conversation's detail only. */
  members: maybe(rows(memberSchema)),
  myRole: oneOf(ROLES),
  canWrite: v.fallback(v.boolean(), true),
  muted: flag,
  pinned: flag,
  /** The portal's own news channel. */
  official: maybe(v.boolean()),
  isConference: maybe(v.boolean()),
  /** "request": a chat request that the member has not answered yet. */
  state: maybe(v.string()),
  unreadCount: count,
  /** The list can show it without its time. */
  lastMessage: maybe(v.object({ ...messageSchema.entries, createdAt: text })),
  lastMessageAt: maybe(time),
});

export const conversationDetailSchema = v.pipe(
  v.object({
    ...conversationSchema.entries,
    /** One page, oldest first. */
    messages: shownRows(messageSchema),
    hasMore: orNull(v.boolean()),
  }),
  // Without a word on it the next page tells: it is empty when there are no more.
  v.transform((detail) => ({ ...detail, hasMore: detail.hasMore ?? detail.messages.length > 0 })),
);

/** The detail as the screen of the members reads it, for which they are the point. */
export const conversationMembersSchema = v.object({
  ...conversationSchema.entries,
  members: shownRows(memberSchema),
});

export const conversationsReplySchema = v.object({
  conversations: shownRows(conversationSchema),
  requestsCount: count,
});

export const chatRequestSchema = v.object({
  conversation: v.object({ id }),
  from: authorSchema,
  message: orNull(v.object({ body: text })),
  createdAt: text,
  /** Starts folded away. */
  lowTrust: flag,
});

export const channelCommunitySchema = v.object({
  /** Only an "active" community, one that is confirmed, may have channels. */
  community: v.object({ id, name: textOr("Община"), status: textOr("active") }),
  channels: v.fallback(rows(v.object({ title: id })), []),
});

export const discoverItemSchema = v.object({
  conversation: v.object({
    id,
    kind: oneOf(["group", "channel"]),
    title: textOr(NAMELESS_CONVERSATION),
    avatarUrl: address,
    membersCount: count,
  }),
  joined: flag,
});

/** Goes back to the portal with the message, so nothing stands in for what it lacks. */
export const uploadResultSchema = v.object({
  kind: v.picklist(["image", "file", "voice"]),
  url: id,
  key: id,
  mimeType: v.string(),
  sizeBytes: amount,
  width: maybe(pictureSide),
  height: maybe(pictureSide),
});

export type UserRef = v.InferOutput<typeof userRefSchema>;
/** Someone to invite: a member with whom there is a direct conversation. */
export type ChatPerson = UserRef;
export type ChatRole = (typeof ROLES)[number];
export type ChatMember = v.InferOutput<typeof memberSchema>;
export type ChatMessage = v.InferOutput<typeof messageSchema>;
export type ChatReplyQuote = v.InferOutput<typeof replyQuoteSchema>;
export type ChatAttachment = v.InferOutput<typeof attachmentSchema>;
export type ChatReaction = v.InferOutput<typeof reactionSchema>;
export type ChatConversation = v.InferOutput<typeof conversationSchema>;
export type ChatConversationDetail = v.InferOutput<typeof conversationDetailSchema>;
export type ConversationMembers = v.InferOutput<typeof conversationMembersSchema>;
export type ChatConversationsReply = v.InferOutput<typeof conversationsReplySchema>;
export type ChatRequest = v.InferOutput<typeof chatRequestSchema>;
export type ChannelCommunity = v.InferOutput<typeof channelCommunitySchema>;
export type DiscoverItem = v.InferOutput<typeof discoverItemSchema>;
export type ChatUploadResult = v.InferOutput<typeof uploadResultSchema>;
export type ChatUploadKind = ChatUploadResult["kind"];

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
