import { resolveNotificationTarget, type NotificationTarget } from "./notification-target";

import type { ShownNotification } from "@/platform/local-notifications";

/** The portal path that a push carries. */
export function urlOfPushData(data: Record<string, unknown> | null | undefined): string | null {
  return typeof data?.url === "string" ? data.url : null;
}

export function pushUrlOf(notification: ShownNotification): string | null {
  return urlOfPushData(notification.data) ?? urlOfPushData(notification.remoteData);
}

export function pushTarget(url: unknown): NotificationTarget {
  return resolveNotificationTarget(url);
}

/** Calls have notifications of their own, so the one that belongs to a call is not shown beside them. */
export function isCallRelatedPushUrl(url: unknown): boolean {
  return typeof url === "string" && /[?&]call=/.test(url);
}
