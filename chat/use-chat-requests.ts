import { useNavigation, useRouter } from "expo-router";
import { useState } from "react";

import { createChatApi } from "./chat-api";
import { withoutHandled, withoutRequest } from "./chat-requests";
import type { ChatRequest } from "./records";

import { screenErrorText } from "@/shell/api/error-text";
import { isRefusal } from "@/shell/api/refusal";
import { ensureDone } from "@/shell/api/send-once";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { returnToRoom } from "@/shell/open-rooms";
import { useSession } from "@/shell/session/session-context";
import { createStore, useStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";
import { useInView } from "@/shell/use-app-in-front";
import { useFailureText } from "@/shell/use-late-failure";

export type RequestAnswer = "accept" | "decline";

const SCREEN = "app/chat/requests";
const FAILURES: Readonly<Record<RequestAnswer, string>> = {
  accept: "Не получилось принять запрос",
  decline: "Не получилось отклонить запрос",
};

/** The requests that wait for the member's answer. An accepted one opens its chat. */
export function useChatRequests() {
  const router = useRouter();
  const navigation = useNavigation();
  const chat = createChatApi(useSession().api);
  // The server may still list what was answered here.
  const [handled] = useState(() => createStore<ReadonlySet<string>>(new Set()));
  const [running] = useState(() => createStore<ReadonlyMap<string, RequestAnswer>>(new Map()));
  const [actionError, setActionError] = useState<string | null>(null);
  const failureText = useFailureText(SCREEN);

  const { items, error, loading, refreshing, load, refresh, change } = usePagedList<ChatRequest, never>({
    keepFormerList: true,
    enabled: useInView(),
    fetchPage: async () => {
      const { requests } = await chat.requests();
      return { items: withoutHandled(requests, handled.get()), next: null };
    },
    keyOf: ({ conversation }) => conversation.id,
    describeError: (failure) => screenErrorText(SCREEN, failure, "Не удалось загрузить запросы"),
  });

  const isAnswered: Record<RequestAnswer, (id: string) => Promise<boolean>> = {
    accept: async (id) => (await chat.detail(id)).state !== "request",
    decline: async (id) =>
      (await chat.requests()).requests.every(({ conversation }) => conversation.id !== id),
  };
  const answer = async (request: ChatRequest, action: RequestAnswer) => {
    const { id } = request.conversation;
    if (running.get().has(id)) return;
    confirmTap();
    running.set(new Map(running.get()).set(id, action));
    setActionError(null);
    const answered = ensureDone(chat[action](id), () => isAnswered[action](id)).catch((error: unknown) => {
      // Answered before, or taken back: it may be gone.
      if (isRefusal(error)) load();
      throw error;
    });
    const failure = await failureText(answered, FAILURES[action]);
    if (failure === null) {
      handled.set(new Set(handled.get()).add(id));
      change((requests) => withoutRequest(requests, id));
      if (action === "accept" && navigation.isFocused() && !returnToRoom(id)) {
        router.push({ pathname: "/chat/[id]", params: { id } });
      }
    } else {
      setActionError(failure);
    }
    running.set(new Map([...running.get()].filter(([conversationId]) => conversationId !== id)));
  };

  return {
    requests: items,
    loadError: error,
    actionError,
    loading,
    refreshing,
    load,
    refresh,
    running: useStore(running),
    accept: (request: ChatRequest) => void answer(request, "accept"),
    decline: (request: ChatRequest) => void answer(request, "decline"),
  };
}
