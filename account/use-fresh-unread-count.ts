import { useIsFocused } from "expo-router";
import { useEffect } from "react";

import { createInboxApi } from "./inbox-api";
import { setUnreadCount } from "./unread-count";

import { useSession } from "@/shell/session/session-context";

/** Asks for the inbox's unread count whenever the screen gains focus; a failure leaves the last one. */
export function useFreshUnreadCount(): void {
  const { api } = useSession();
  const focused = useIsFocused();
  useEffect(() => {
    if (!focused) return;
    // The inbox itself may know better by the time a late answer comes.
    let late = false;
    createInboxApi(api)
      .unreadCount()
      .then(
        (reply) => {
          if (!late) setUnreadCount(reply.unreadCount);
        },
        () => undefined,
      );
    return () => {
      late = true;
    };
  }, [api, focused]);
}
