import { useEffect } from "react";

import { createInboxApi } from "./inbox-api";
import { setUnreadCount } from "./unread-count";

import { useSession } from "@/shell/session/session-context";
import { useInView } from "@/shell/use-app-in-front";

/** Asks for the inbox's unread count whenever the member comes to the screen; a failure leaves the last one. */
export function useFreshUnreadCount(): void {
  const { api } = useSession();
  const inView = useInView();
  useEffect(() => {
    if (!inView) return;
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
  }, [api, inView]);
}
