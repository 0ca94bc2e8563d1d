import type { ChatApi } from "./chat-api";
import { readChatEvent } from "./chat-events";
import { applyListEvent, sortConversations, type ConversationList } from "./conversation-list";

import { screenErrorText } from "@/shell/api/error-text";
import { createLiveState, type LiveState } from "@/shell/live/live-state";
import type { ChatStreamHandle } from "@/shell/stream/chat-stream-context";

export type Conversations = {
  list: ConversationList;
  /** Chat requests that wait for an answer. */
  requestsCount: number;
};

/** The member's conversations, kept current by the event stream. */
export function createConversations({
  api,
  stream,
  myUserId,
}: {
  api: Pick<ChatApi, "list">;
  stream: ChatStreamHandle;
  /** Empty while the member's own record has not come yet. */
  myUserId: () => string;
}): LiveState<Conversations> {
  return createLiveState<Conversations>({
    stream,
    async fetch() {
      const { conversations, requestsCount } = await api.list();
      return { list: sortConversations(conversations), requestsCount };
    },
    receive(streamed) {
      const event = readChatEvent(streamed);
      return (
        event &&
        ((state) => {
          const list = applyListEvent(state.list, event, myUserId());
          return list === state.list ? state : { ...state, list };
        })
      );
    },
    errorText: (error) => screenErrorText("app/(tabs)/index", error, "Не удалось загрузить беседы"),
  });
}
