import { pushUrlOf, urlOfPushData } from "./push-urls";

import { lastTappedNotification, onNotificationTapped } from "@/platform/local-notifications";
import { getInitialPush, onPushOpened } from "@/platform/push-messaging";
import { secureStorage } from "@/platform/secure-storage";
import { createPersistedStore } from "@/shell/persisted-store";

const followed = new Set<string>();

/**
 * Android starts an app that it had ended in the background as it was first started, by a tap perhaps, however
 * long ago that was.
 */
const followedBefore = createPersistedStore<readonly string[]>({
  storage: secureStorage,
  key: "talinkora.push.followed",
  initial: [],
  parse: (text) => text?.split("\n") ?? [],
  serialize: (ids) => ids.join("\n"),
});
const KEPT = 20;

/**
 * Follows each tapped notification once, the one that brought the app up included. A tap on a push reaches
 * the app both as a notification and as a push message, and both keep it: without the check its screen would
 * open twice, and once more for whoever signs in next. The result stops listening.
 */
export function followNotificationTaps(open: (url: string | null) => void): () => void {
  let stopped = false;
  const follow = async (id: string | undefined, url: string | null) => {
    if (id !== undefined) {
      if (followed.has(id)) return;
      followed.add(id);
      if ((await followedBefore.load()).includes(id)) return;
      void followedBefore.update((ids) => [...ids, id].slice(-KEPT));
    }
    if (!stopped) open(url);
  };

  const last = lastTappedNotification();
  if (last) void follow(last.id, pushUrlOf(last));
  const stopTaps = onNotificationTapped(
    (notification) => void follow(notification.id, pushUrlOf(notification)),
  );
  getInitialPush()
    .then((message) => {
      if (message && !stopped) void follow(message.messageId, urlOfPushData(message.data));
    })
    .catch(() => undefined);
  const stopPushes = onPushOpened((message) => void follow(message.messageId, urlOfPushData(message.data)));

  return () => {
    stopped = true;
    stopTaps();
    stopPushes();
  };
}
