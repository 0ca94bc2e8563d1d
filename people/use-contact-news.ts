import { useEffect, useEffectEvent } from "react";

import { onForegroundPush } from "@/platform/push-messaging";
import { pushTarget, urlOfPushData } from "@/shell/push/push-urls";

/** Loads whenever the screen comes into view, and when somebody asks or answers meanwhile. */
export function useContactNews(inView: boolean, load: () => void): void {
  const loadNow = useEffectEvent(load);
  useEffect(() => {
    if (!inView) return;
    loadNow();
    // Nothing else tells of it.
    return onForegroundPush(({ data }) => {
      if (pushTarget(urlOfPushData(data)).kind === "people") loadNow();
    });
  }, [inView]);
}
