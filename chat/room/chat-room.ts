import type { ChatApi } from "../chat-api";
import { readChatEvent, type ChatEvent } from "../chat-events";
import type { ChatConversation, UserRef } from "../records";
import { createOlderPages } from "./older-pages";
import { createReadMarks } from "./read-marks";
import { applyConversationMeta, type RoomMessages } from "./room-messages";
import { inConversation, loadRoom, withEvent, withReadMark, type RoomState } from "./room-state";
import { createTypingLine } from "./typing";

import { screenErrorText } from "@/shell/api/error-text";
import { createLiveState, type LiveState } from "@/shell/live/live-state";
import { partOf, type ReadableStore } from "@/shell/store";
import type { ChatStreamHandle } from "@/shell/stream/chat-stream-context";

export const ROOM_ERROR_SOURCE = "app/chat/[id]";

export type ChatRoom = Pick<LiveState<RoomState>, "load" | "failure" | "act"> & {
  conversationId: string;
  /** Null until the room was loaded once. */
  conversation: ReadableStore<ChatConversation | null>;
  messages: ReadableStore<RoomMessages>;
  loadingOlder: ReadableStore<boolean>;
  /** Who is writing at the moment. */
  typingName: ReadableStore<string | null>;
  /** Loads the room and keeps it up to date until the result is called. */
  open: () => () => void;
  /** The room's screen is in front until the result is called. */
  focus: () => () => void;
  loadOlder: () => Promise<void>;
  /** Whether the member has left the newest messages for older ones: a load of the room keeps the place. */
  setReadingBack: (isReadingBack: boolean) => void;
  setMuted: (muted: boolean) => Promise<void>;
};

type Services = {
  conversationId: string;
  api: ChatApi;
  stream: ChatStreamHandle;
  viewer: ReadableStore<UserRef | null>;
};

const NO_MESSAGES: RoomMessages = [];

/** One conversation's messages, kept in step with the event stream. */
export function createChatRoom({ conversationId, api, stream, viewer }: Services): ChatRoom {
  const typing = createTypingLine();
  const readMarks = createReadMarks(
    api,
    conversationId,
    () => live.get()?.messages ?? NO_MESSAGES,
    ({ author }) => author.id === viewer.get()?.id,
  );
  const live = createLiveState<RoomState>({
    stream,
    fetch: () => loadRoom(api, conversationId, olderPages.readBackTo),
    receive(streamed) {
      const event = readChatEvent(streamed);
      if (!event || !("conversationId" in event) || event.conversationId !== conversationId) return null;
      const viewerId = viewer.get()?.id ?? "";
      hear(event, viewerId);
      return event.type === "read" ? withReadMark(event, viewerId) : withEvent(event);
    },
    errorText: (error) => screenErrorText(ROOM_ERROR_SOURCE, error, "Не удалось открыть беседу"),
    onLoaded: readMarks.due,
  });
  const olderPages = createOlderPages(live, api, conversationId);
  let wasInFront = false;

  function hear(event: ChatEvent, viewerId: string): void {
    if (event.type === "typing" && event.user.id !== viewerId) typing.show(event.user.name);
    if (event.type !== "message.created" || event.message.author.id === viewerId) return;
    typing.show(null);
    const state = live.get();
    if (!state) return;
    readMarks.due();
    const { kind, canWrite } = state.conversation;
    // Whoever answers a stranger has agreed to the conversation: now it is the stranger's turn.
    if (kind === "direct" && !canWrite) refreshConversation();
  }

  /** It may have been changed elsewhere: by the members' own screens, or by an answer. */
  function refreshConversation(): void {
    live
      .act({
        request: () => api.detail(conversationId),
        answer: (fresh) => inConversation((held) => applyConversationMeta(held, fresh)),
      })
      .catch(() => undefined);
  }

  return {
    conversationId,
    conversation: partOf(live, (state) => state?.conversation ?? null),
    messages: partOf(live, (state) => state?.messages ?? NO_MESSAGES),
    failure: live.failure,
    loadingOlder: olderPages.loading,
    typingName: typing,
    load: live.load,
    act: live.act,
    loadOlder: olderPages.load,
    setReadingBack(isReadingBack) {
      olderPages.setReadingBack(isReadingBack);
      // The load that failed may have been after older pages, which nobody needs any more.
      if (!isReadingBack && live.failure.get()) void live.load();
    },
    open() {
      const stops = [live.follow(), readMarks.open()];
      void live.load();
      return () => {
        for (const stop of stops) stop();
        typing.show(null);
      };
    },
    focus() {
      if (wasInFront && live.get()) refreshConversation();
      else if (wasInFront) void live.load();
      wasInFront = true;
      return readMarks.focus();
    },
    async setMuted(muted) {
      await live.act({
        request: () => api.setMuted(conversationId, muted),
        answer: (reply) => inConversation((held) => ({ ...held, muted: reply.muted })),
      });
    },
  };
}
