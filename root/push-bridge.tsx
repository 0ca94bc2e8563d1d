import { router, useGlobalSearchParams, useSegments } from "expo-router";
import { useEffect, useEffectEvent } from "react";

import { setUnreadCount } from "@/account/notifications/unread-count";
import { parseCallPush } from "@/calls/outside-app/call-push";
import { handleIncomingCallPush } from "@/calls/outside-app/ringing";
import {
  decideNotificationDisplay,
  dismissNotifications,
  postNotification,
  type NotificationDisplay,
  type ShownNotification,
} from "@/platform/local-notifications";
import { onForegroundPush, type PushMessage } from "@/platform/push-messaging";
import { forgetAlerts } from "@/shell/alert";
import { useConnectivity } from "@/shell/connectivity/use-connectivity";
import { isConversationOpen } from "@/shell/push/conversation-on-screen";
import { CHANNEL_ID, forgetFormerMember } from "@/shell/push/device-registration";
import { keepDeviceRegistered } from "@/shell/push/keep-device-registered";
import { followNotificationTaps } from "@/shell/push/notification-taps";
import { pushDestination } from "@/shell/push/notification-target";
import { openDestination } from "@/shell/push/open-destination";
import { isCallRelatedPushUrl, pushTarget, pushUrlOf } from "@/shell/push/push-urls";
import { noteFollowedNews } from "@/shell/push/update-news";
import { clearLeftovers } from "@/shell/session/leftovers";
import { useSession } from "@/shell/session/session-context";
import { isWorkUnfinished } from "@/shell/unfinished-work";

const FORGET_AGAIN_MS = 60_000;

/** Notifications of the conversation on screen make themselves neither seen nor heard. */
function displayOf(notification: ShownNotification): NotificationDisplay {
  const target = pushTarget(pushUrlOf(notification));
  const shown = !(target.kind === "chat" && isConversationOpen(target.conversationId));
  return { banner: shown, list: shown, sound: shown };
}

decideNotificationDisplay(displayOf);

/** The system shows no notification of its own for a push that arrives while the app is in front. */
async function receiveForegroundPush(
  { data = {}, notification }: PushMessage,
  isGuest: boolean,
): Promise<void> {
  const call = parseCallPush(data);
  if (call) {
    if (call.type === "call.incoming") await handleIncomingCallPush(call);
    return;
  }
  // While nobody is signed in, it can only be meant for a former member.
  if (isGuest || !notification || isCallRelatedPushUrl(data.url)) return;
  const { title, body } = notification;
  await postNotification({ title: title || "Talinkora", body: body ?? "", data }, CHANNEL_ID);
}

type Destination = { pathname: string; params?: Record<string, string> };

/** Tells whether the screen in front shows this already. */
function useIsInFront(): (destination: Destination) => boolean {
  const segments: readonly string[] = useSegments();
  const shown = useGlobalSearchParams();
  const path = `/${segments.filter((segment) => !segment.startsWith("(")).join("/")}`;
  return ({ pathname, params = {} }) =>
    pathname === path && Object.entries(params).every(([name, value]) => shown[name] === value);
}

/** Nobody is signed in here: nothing on this phone may tell of a former member any more. */
function leaveNothingBehind(): void {
  setUnreadCount(0);
  dismissNotifications().catch((error: unknown) => console.warn("[push]", error));
  void forgetFormerMember();
}

/** Joins push messages and notifications to the rest of the app. Draws nothing. */
export function PushBridge() {
  const { status, api } = useSession();
  const connectivity = useConnectivity();
  const signed = status === "signed";

  const isInFront = useIsInFront();
  const openNotification = useEffectEvent((url: string | null) => {
    noteFollowedNews(url);
    const { pathname, params } = pushDestination(url);
    const destination = { pathname, params };
    const isShown = isInFront(destination);
    // A room keeps itself up to date, and holds what the member was writing.
    if (isShown && pathname === "/chat/[id]") return;
    // Loaded anew in its place, any other screen would lose what the member is writing there.
    if (isShown && !isWorkUnfinished(({ name }) => `/${name}` === pathname)) router.replace(destination);
    else openDestination(router, destination);
  });

  useEffect(() => {
    if (status !== "guest") return;
    // Once: whatever alert comes later is meant for the guest.
    forgetAlerts();
    clearLeftovers();
  }, [status]);
  useEffect(() => {
    if (status !== "guest") return;
    leaveNothingBehind();
    // On a weak line the push service may have to be asked again, though the phone counts as online.
    const timer = setInterval(() => void forgetFormerMember(), FORGET_AGAIN_MS);
    return () => clearInterval(timer);
  }, [status, connectivity]);
  const onPush = useEffectEvent((message: PushMessage) => {
    receiveForegroundPush(message, status === "guest").catch((error: unknown) =>
      console.warn("[push]", error),
    );
  });
  useEffect(() => onForegroundPush((message) => onPush(message)), []);
  useEffect(() => (signed ? keepDeviceRegistered(api) : undefined), [signed, api]);
  useEffect(() => (signed ? followNotificationTaps((url) => openNotification(url)) : undefined), [signed]);

  return null;
}
