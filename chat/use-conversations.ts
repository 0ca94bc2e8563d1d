import { useIsFocused } from "expo-router";
import { useEffect, useState } from "react";

import type { ConversationList } from "./conversation-list";
import { conversationsMade } from "./conversation-sender";
import { createConversations } from "./conversations";
import { listConversations } from "./early-conversations";

import { useSession } from "@/shell/session/session-context";
import { createStore, useStore } from "@/shell/store";
import { useChatStream } from "@/shell/stream/chat-stream-context";

type LiveConversations = {
  /** None until a first load succeeds. */
  list: ConversationList | null;
  requestsCount: number;
  /** Why what is shown is not the latest. */
  error: string | null;
  retrying: boolean;
  refreshing: boolean;
  reload: () => void;
  /** The same, with the indicator of a pull. */
  refresh: () => void;
};

/** The member's conversations, loaded anew whenever the screen gains focus and live in between. */
export function useConversations(): LiveConversations {
  const { api, user, signInMark } = useSession();
  const stream = useChatStream();
  const [{ myUserId, conversations }] = useState(() => {
    const myUserId = createStore("");
    return {
      myUserId,
      conversations: createConversations({
        api: { list: () => listConversations({ api, signInMark }) },
        stream,
        myUserId: myUserId.get,
      }),
    };
  });
  const [refreshing, setRefreshing] = useState(false);
  const state = useStore(conversations);
  const failure = useStore(conversations.failure);

  const reload = () => void conversations.load();
  const refresh = () => {
    setRefreshing(true);
    void conversations.load().finally(() => setRefreshing(false));
  };

  useEffect(() => myUserId.set(user?.id ?? ""), [myUserId, user]);
  useEffect(() => conversations.follow(), [conversations]);
  const focused = useIsFocused();
  useEffect(() => {
    if (!focused) return;
    void conversations.load();
    return conversationsMade.subscribe(() => void conversations.load());
  }, [focused, conversations]);

  return {
    list: state?.list ?? null,
    requestsCount: state?.requestsCount ?? 0,
    error: failure?.message ?? null,
    retrying: failure?.retrying ?? false,
    refreshing,
    reload,
    refresh,
  };
}
