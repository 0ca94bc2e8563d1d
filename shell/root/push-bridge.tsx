import { router } from "expo-router";
import { useEffect } from "react";

import { setUnreadCount } from "@/account/unread-count";
import { parseCallPush } from "@/calls/call-push";
import { handleIncomingCallPush } from "@/calls/incoming-call-push";
import {
  decideNotificationDisplay,
  dismissNotifications,
  postNotification,
  type NotificationDisplay,
  type ShownNotification,
} from "@/platform/local-notifications";
import { onForegroundPush, onPushTokenRefresh, type PushMessage } from "@/platform/push-messaging";
import type { ApiClient } from "@/shell/api/api-client";
import { useConnectivity } from "@/shell/connectivity/use-connectivity";
import {
  CHANNEL_ID,
  forgetFormerMember,
  registerThisDevice,
  sendDeviceToken,
  setPushRegistration,
} from "@/shell/push/device-registration";
import { followNotificationTaps } from "@/shell/push/notification-taps";
import { pushDestination } from "@/shell/push/notification-target";
import { isConversationOpen } from "@/shell/push/open-conversation";
import { isCallRelatedPushUrl, pushTarget, pushUrlOf } from "@/shell/push/push-urls";
import { isRouteReady } from "@/shell/routes";
import { useSession } from "@/shell/session/session-context";

/** Notifications of the conversation on screen make themselves neither seen nor heard. */
function displayOf(notification: ShownNotification): NotificationDisplay {
  const target = pushTarget(pushUrlOf(notification));
  const shown = !(target.kind === "chat" && isConversationOpen(target.conversationId));
  return { banner: shown, list: shown, sound: shown };
}

decideNotificationDisplay(displayOf);

/** The system shows no notification of its own for a push that arrives while the app is in front. */
async function receiveForegroundPush({ data = {}, notification }: PushMessage): Promise<void> {
  const call = parseCallPush(data);
  if (call) {
    if (call.type === "call.incoming") await handleIncomingCallPush(call);
    return;
  }
  if (!notification || isCallRelatedPushUrl(data.url)) return;
  const { title, body } = notification;
  await postNotification({ title: title || "Talinkora", body: body ?? "", data }, CHANNEL_ID);
}

function keepDeviceRegistered(api: ApiClient): () => void {
  let cancelled = false;
  void registerThisDevice(api, () => cancelled);
  const stopRefreshes = onPushTokenRefresh((token) => {
    if (!cancelled) void sendDeviceToken(api, token);
  });
  return () => {
    cancelled = true;
    stopRefreshes();
    setPushRegistration("unknown");
  };
}

function openNotification(url: string | null): void {
  const { pathname, params } = pushDestination(url);
  // The inbox knows a way to what the app has no screen for.
  if (!isRouteReady(pathname)) return router.push("/notifications");
  router.push(params ? { pathname, params } : pathname);
}

/** They tell of the member's messages, and a tap on one would take the next member there. */
function leaveNoNotifications(): void {
  setUnreadCount(0);
  dismissNotifications().catch((error: unknown) => console.warn("[push]", error));
}

/** Joins push messages and notifications to the rest of the app. Draws nothing. */
export function PushBridge() {
  const { status, api } = useSession();
  const connectivity = useConnectivity();
  const signed = status === "signed";

  useEffect(() => {
    if (!signed) void forgetFormerMember();
  }, [signed, connectivity]);
  useEffect(
    () =>
      onForegroundPush((message) => {
        receiveForegroundPush(message).catch((error: unknown) => console.warn("[push]", error));
      }),
    [],
  );
  useEffect(() => (signed ? keepDeviceRegistered(api) : undefined), [signed, api]);
  useEffect(() => (signed ? followNotificationTaps(openNotification) : undefined), [signed]);
  useEffect(() => (signed ? leaveNoNotifications : undefined), [signed]);

  return null;
}
