import { useSyncExternalStore } from "react";

import type {
  NotificationChannel,
  NotificationContent,
  NotificationDisplay,
  NotificationPermission,
  PendingBanner,
  ShownNotification,
} from "./local-notifications";

import { isSwitchedOff } from "./switched-off";

/** In the browser a notification is a banner inside the page, drawn by the app for a few seconds. */
const BANNER_MS = 6000;
const bannerListeners = new Set<() => void>();
const tapListeners = new Set<(notification: ShownNotification) => void>();
let decide: (notification: ShownNotification) => NotificationDisplay = () => ({
  banner: true,
  list: true,
  sound: true,
});
let banner: PendingBanner | null = null;
let lastTapped: ShownNotification | null = null;

function showBanner(next: PendingBanner | null): void {
  banner = next;
  for (const listener of [...bannerListeners]) listener();
}

export function decideNotificationDisplay(
  decision: (notification: ShownNotification) => NotificationDisplay,
): void {
  decide = decision;
}

export async function postNotification(content: NotificationContent, _channelId: string): Promise<void> {
  const notification: ShownNotification = {
    id: window.crypto.randomUUID(),
    data: content.data,
    remoteData: null,
  };
  if (!decide(notification).banner) return;
  const close = () => {
    if (banner === posted) showBanner(null);
  };
  const posted: PendingBanner = {
    content,
    close,
    tap() {
      close();
      lastTapped = notification;
      for (const listener of [...tapListeners]) listener(notification);
    },
  };
  showBanner(posted);
  setTimeout(close, BANNER_MS);
}

export async function dismissNotifications(): Promise<void> {
  showBanner(null);
}

export async function createNotificationChannel(_channel: NotificationChannel): Promise<void> {}
export async function createQuietNotificationChannel(_channel: NotificationChannel): Promise<void> {}

export async function readNotificationPermission(): Promise<NotificationPermission> {
  return { granted: !isSwitchedOff("notifications"), canAskAgain: false };
}

export function askNotificationPermission(): Promise<NotificationPermission> {
  return readNotificationPermission();
}

export function lastTappedNotification(): ShownNotification | null {
  return lastTapped;
}

export function onNotificationTapped(listener: (notification: ShownNotification) => void): () => void {
  tapListeners.add(listener);
  return () => tapListeners.delete(listener);
}

function subscribe(listener: () => void): () => void {
  bannerListeners.add(listener);
  return () => bannerListeners.delete(listener);
}

export function usePendingBanner(): PendingBanner | null {
  return useSyncExternalStore(subscribe, () => banner);
}
