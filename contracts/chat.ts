import { MIB } from "./sizes";

// Messages

export const CHAT_MESSAGE_MAX_LENGTH = 2000;
export const CHAT_MAX_ATTACHMENTS = 10;

/** In the order of the message menu. \uFE0F asks for the coloured form of the sign before it. */
export const CHAT_REACTION_EMOJIS = ["❤\uFE0F", "🙏", "😂", "😍", "👍", "🔥", "🌸", "🙌"] as const;

/** A member's favourites before any were chosen. */
export const CHAT_DEFAULT_FAVORITE_EMOJIS = [
  "🙏",
  "❤\uFE0F",
  "😊",
  "🌸",
  "🕉\uFE0F",
  "✨",
  "👍",
  "😂",
] as const;
export const CHAT_FAVORITE_EMOJI_MAX = 32;

// Colours

export const CHAT_COLOR_HEX_PATTERN = /^#[0-9A-Fa-f]{6}$/;
export const CHAT_COLOR_TEMPLATE_MAX_NAME_LENGTH = 40;

// Group calls and conferences

export const CHAT_GROUP_CALL_MAX_PARTICIPANTS = 4;
/** The most participants with their camera on. */
export const CHAT_GROUP_CALL_MAX_VIDEO = 3;
/** The `sourceService` of a call message that is a group call's card. */
export const CHAT_GROUP_CALL_MESSAGE_SOURCE = "chat-group-call";

/** An invitation's path on the web site, followed by its token. */
export const CHAT_CONFERENCE_LINK_PATH = "/j/";
export const CHAT_CONFERENCE_TOKEN_LENGTH = 32;
export const CHAT_CONFERENCE_LINK_TTL_HOURS = 12;

// Statuses

export const CHAT_STATUS_TTL_HOURS = 24;
/** The most statuses of one author visible at a time. */
export const CHAT_STATUS_MAX_ACTIVE = 30;
export const CHAT_STATUS_TEXT_MAX = 700;
export const CHAT_STATUS_IMAGE_MAX_BYTES = 10 * MIB;
export const CHAT_STATUS_IMAGE_MIME_TYPES = ["image/jpeg", "image/png", "image/webp"] as const;
export const CHAT_STATUS_VIDEO_MAX_BYTES = 50 * MIB;
export const CHAT_STATUS_VIDEO_MAX_SECONDS = 60;
export const CHAT_STATUS_VIDEO_MIME_TYPES = ["video/mp4", "video/webm"] as const;

// Moments

export const CHAT_MOMENT_VIDEO_MAX_SECONDS = 30;
export const CHAT_MOMENT_TTL_HOURS = 24;
export const CHAT_MOMENT_CAPTION_MAX_LENGTH = 280;
export const CHAT_MOMENT_MAX_PER_DAY = 20;

/** The two ends of a gradient and the colour of the text on it. */
export interface ChatMomentBackground {
  readonly from: string;
  readonly to: string;
  readonly ink: string;
}

export const CHAT_MOMENT_BACKGROUNDS = [
  { from: "#2B1055", to: "#7597DE", ink: "#FFFFFF" },
  { from: "#0F2027", to: "#2C5364", ink: "#FFFFFF" },
  { from: "#42275A", to: "#734B6D", ink: "#FFFFFF" },
  { from: "#F7971E", to: "#FFD200", ink: "#1A1A2E" },
  { from: "#1D976C", to: "#93F9B9", ink: "#0A2A1E" },
  { from: "#DA4453", to: "#89216B", ink: "#FFFFFF" },
] as const satisfies readonly ChatMomentBackground[];

/** The first background stands in for an index that has none. */
export function chatMomentBackground(index: number | null | undefined): ChatMomentBackground {
  return CHAT_MOMENT_BACKGROUNDS[index ?? 0] ?? CHAT_MOMENT_BACKGROUNDS[0];
}

// Events

export const CHAT_CALL_ENDED_EVENT = "chat.call-ended";
export const CHAT_CONVERSATION_CONTEXT_LINKED_EVENT = "chat.conversation.context-linked";
