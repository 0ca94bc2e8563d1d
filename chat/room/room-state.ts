import type { ChatApi } from "../chat-api";
import type { ChatEvent } from "../chat-events";
import type { ChatConversation, ChatMessage } from "../records";
import {
  applyReadByOther,
  applyRoomEvent,
  olderPageCursor,
  prependOlder,
  type RoomMessages,
} from "./room-messages";

import type { Change } from "@/shell/live/live-state";

export type RoomState = {
  conversation: ChatConversation;
  /** From some message to the newest without a gap, then the copies of those being sent. */
  messages: RoomMessages;
  /** The conversation begins before the oldest one held. */
  hasMore: boolean;
};

type ChatReadEvent = Extract<ChatEvent, { type: "read" }>;
type Page = Pick<RoomState, "messages" | "hasMore">;

/** Who has read back further than that begins anew at its oldest message. */
const PAGES_AT_ONCE = 10;

/** The newest page, and as many before it as it takes to come back to where the member has read. */
export async function loadRoom(
  api: Pick<ChatApi, "detail">,
  conversationId: string,
  readBackTo: () => string | null,
): Promise<RoomState> {
  const { messages, hasMore, ...conversation } = await api.detail(conversationId);
  let state: RoomState = { conversation, messages, hasMore };
  for (let pages = 1; pages < PAGES_AT_ONCE && state.hasMore; pages++) {
    const oldest = olderPageCursor(state.messages);
    const wanted = readBackTo();
    if (oldest === null || wanted === null || oldest <= wanted) break;
    state = withOlderPage(oldest, await api.detail(conversationId, oldest))(state);
  }
  return state;
}

/** The page before that time. It is left out where the messages held begin later: there would be a gap. */
export function withOlderPage(before: string, page: Page): Change<RoomState> {
  return (state) => {
    const oldest = olderPageCursor(state.messages);
    if (oldest === null || oldest > before) return state;
    const messages = prependOlder(state.messages, page.messages);
    const isFurtherBack = messages !== state.messages || oldest === before;
    return isFurtherBack ? { ...state, messages, hasMore: page.hasMore } : state;
  };
}

export function withEvent(event: ChatEvent): Change<RoomState> {
  return (state) => {
    // It belongs to a page that the member has yet to read back to.
    if (event.type === "message.created" && state.hasMore && isBeforeAll(event.message, state)) return state;
    return inMessages((messages) => applyRoomEvent(messages, event, state.conversation.id))(state);
  };
}

/** Only in a direct conversation does it say who has read. */
export function withReadMark({ userId, lastReadAt }: ChatReadEvent, viewerId: string): Change<RoomState> {
  return (state) =>
    userId === viewerId || state.conversation.kind !== "direct"
      ? state
      : inMessages((messages) => applyReadByOther(messages, viewerId, lastReadAt))(state);
}

export function inMessages(change: Change<RoomMessages>): Change<RoomState> {
  return (state) => {
    const messages = change(state.messages);
    return messages === state.messages ? state : { ...state, messages };
  };
}

export function inConversation(change: Change<ChatConversation>): Change<RoomState> {
  return (state) => ({ ...state, conversation: change(state.conversation) });
}

function isBeforeAll({ createdAt }: ChatMessage, { messages }: RoomState): boolean {
  return createdAt < (olderPageCursor(messages) ?? "");
}
