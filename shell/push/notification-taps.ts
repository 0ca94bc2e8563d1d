import { pushUrlOf, urlOfPushData } from "./push-urls";

import { lastTappedNotification, onNotificationTapped } from "@/platform/local-notifications";
import { getInitialPush, onPushOpened } from "@/platform/push-messaging";

const followed = new Set<string>();

/**
 * Follows each tapped notification once, the one that brought the app up included. A tap on a push reaches
 * the app both as a notification and as a push message, and both keep it: without the check its screen would
 * open twice, and once more for whoever signs in next. The result stops listening.
 */
export function followNotificationTaps(open: (url: string | null) => void): () => void {
  let stopped = false;
  const follow = (id: string | undefined, url: string | null) => {
    if (id !== undefined && followed.has(id)) return;
    if (id !== undefined) followed.add(id);
    open(url);
  };

  const last = lastTappedNotification();
  if (last) follow(last.id, pushUrlOf(last));
  const stopTaps = onNotificationTapped((notification) => follow(notification.id, pushUrlOf(notification)));
  getInitialPush()
    .then((message) => {
      if (message && !stopped) follow(message.messageId, urlOfPushData(message.data));
    })
    .catch(() => undefined);
  const stopPushes = onPushOpened((message) => follow(message.messageId, urlOfPushData(message.data)));

  return () => {
    stopped = true;
    stopTaps();
    stopPushes();
  };
}
