import { resolveNotificationTarget } from "./notification-target";

import { createStore } from "@/shell/store";

/** True from a tap on the news of a new version until the services tab has begun to look for it. */
export const updateNewsFollowed = createStore(false);

/** For every notification that a member opens. The app may have looked long before that version came. */
export function noteFollowedNews(url: unknown): void {
  if (resolveNotificationTarget(url).kind === "app-update") updateNewsFollowed.set(true);
}
