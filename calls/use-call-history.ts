/*
 * Loads the call history while its screen is in view, and again when a call ends or, after an
 * error, when the connection returns.
 */
import { useEffect, useEffectEvent } from "react";

import type { PastCall } from "./call-records";
import { createChatCallsApi } from "./calls-api";

import { logErrorDetails } from "@/shell/api/error-text";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { useSession } from "@/shell/session/session-context";
import { useChatStream } from "@/shell/stream/chat-stream-context";
import { useInView } from "@/shell/use-app-in-front";

/** The member's calls, newest first. A call that has just ended is among them. */
export function useCallHistory() {
  const { api } = useSession();
  const stream = useChatStream();
  const focused = useInView();
  const { items, error, loading, load } = usePagedList<PastCall, never>({
    keepFormerList: true,
    enabled: focused,
    // The whole history comes as a single page; a null next says that nothing follows.
    fetchPage: async () => ({ items: await createChatCallsApi(api).history(), next: null }),
    keyOf: ({ id }) => id,
    describeError(failure) {
      logErrorDetails("app/(tabs)/calls", failure);
      return "Не удалось загрузить историю звонков";
    },
  });

  // Lets the subscription below use the newest load without subscribing anew on each render.
  const reload = useEffectEvent(load);
  useEffect(() => {
    // Out of view nothing listens, so ended calls cause no requests.
    if (!focused) return;
    return stream.subscribe(({ type }) => {
      if (type === "call.ended") reload();
    });
  }, [stream, focused]);
  useReloadWhenOnline(error !== null, load);

  return { calls: items, error, loading, reload: load };
}
