import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";

import { createChatApi } from "./chat-api";
import { readChatEvent } from "./chat-events";
import { createConversations, type ConversationsState } from "./conversations";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { useChatStream, type ChatStreamEvent } from "@/shell/stream/chat-stream-context";

type LiveConversations = ConversationsState & {
  refreshing: boolean;
  reload: () => void;
  /** The same, with the indicator of a pull. */
  refresh: () => void;
};

/** The member's conversations, loaded anew whenever the screen gains focus and live in between. */
export function useConversations(): LiveConversations {
  const { api, user } = useSession();
  const stream = useChatStream();
  const [conversations] = useState(createConversations);
  const [refreshing, setRefreshing] = useState(false);
  const state = useStore(conversations);

  const load = () => conversations.load(() => createChatApi(api).list());
  const reload = () => void load();
  const refresh = () => {
    setRefreshing(true);
    void load().finally(() => setRefreshing(false));
  };

  const onEvent = useEffectEvent((streamed: ChatStreamEvent) => {
    const event = readChatEvent(streamed);
    if (event) conversations.apply(event, user?.id ?? "");
  });
  const onReload = useEffectEvent(reload);
  useEffect(() => {
    const stops = [
      stream.subscribe((event) => onEvent(event)),
      stream.onResync(() => onReload()),
      // On a weak connection the list may stand long before the stream does.
      stream.onFirstOpen(() => {
        if (conversations.get().list !== null) onReload();
      }),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, [stream, conversations]);

  const focused = useIsFocused();
  useEffect(() => {
    if (focused) onReload();
  }, [focused]);
  useReloadWhenOnline(state.error !== null, reload);

  return { ...state, refreshing, reload, refresh };
}
