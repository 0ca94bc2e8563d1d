import * as Notifications from "expo-notifications";

/** A notification as the display decision and the tap responses see it. */
export type ShownNotification = {
  /** For one that the system showed for a push, the id of that push message. */
  id: string;
  data: Record<string, unknown>;
  /** The data of the push, for a notification that the system showed for one. */
  remoteData: Record<string, unknown> | null;
};
export type NotificationDisplay = { banner: boolean; list: boolean; sound: boolean };
export type NotificationPermission = { granted: boolean; canAskAgain: boolean };
export type NotificationContent = { title: string; body: string; data: Record<string, unknown> };
export type NotificationChannel = { id: string; name: string; description: string };

function shown(notification: Notifications.Notification): ShownNotification {
  const { identifier, content, trigger } = notification.request;
  const remote = trigger && "remoteMessage" in trigger ? trigger.remoteMessage : null;
  return { id: identifier, data: content.data ?? {}, remoteData: remote?.data ?? null };
}

/** Decides for every notification presented while the app is in front. None ever sets a badge. */
export function decideNotificationDisplay(
  decide: (notification: ShownNotification) => NotificationDisplay,
): void {
  Notifications.setNotificationHandler({
    handleNotification: async (notification) => {
      const display = decide(shown(notification));
      return {
        shouldShowBanner: display.banner,
        shouldShowList: display.list,
        shouldPlaySound: display.sound,
        shouldSetBadge: false,
      };
    },
  });
}

export async function postNotification(content: NotificationContent, channelId: string): Promise<void> {
  await Notifications.scheduleNotificationAsync({ content, trigger: { channelId } });
}

/** Takes back all that the phone still shows of the app's notifications. */
export async function dismissNotifications(): Promise<void> {
  await Notifications.dismissAllNotificationsAsync();
}

/** Creates the channel with high importance, or updates its texts: all else is the member's from then on. */
export async function createNotificationChannel(channel: NotificationChannel): Promise<void> {
  await Notifications.setNotificationChannelAsync(channel.id, {
    name: channel.name,
    description: channel.description,
    importance: Notifications.AndroidImportance.HIGH,
    enableVibrate: true,
  });
}

/** For what stands among the notifications without asking for attention. */
export async function createQuietNotificationChannel(channel: NotificationChannel): Promise<void> {
  await Notifications.setNotificationChannelAsync(channel.id, {
    name: channel.name,
    description: channel.description,
    importance: Notifications.AndroidImportance.LOW,
    sound: null,
    enableVibrate: false,
    vibrationPattern: null,
    showBadge: false,
    lockscreenVisibility: Notifications.AndroidNotificationVisibility.PUBLIC,
  });
}

export async function readNotificationPermission(): Promise<NotificationPermission> {
  const { granted, canAskAgain } = await Notifications.getPermissionsAsync();
  return { granted, canAskAgain };
}

export async function askNotificationPermission(): Promise<NotificationPermission> {
  const { granted, canAskAgain } = await Notifications.requestPermissionsAsync();
  return { granted, canAskAgain };
}

/** The last notification that was tapped in this run, the one that started the app included. */
export function lastTappedNotification(): ShownNotification | null {
  const response = Notifications.getLastNotificationResponse();
  return response ? shown(response.notification) : null;
}

export function onNotificationTapped(listener: (notification: ShownNotification) => void): () => void {
  const subscription = Notifications.addNotificationResponseReceivedListener((response) =>
    listener(shown(response.notification)),
  );
  return () => subscription.remove();
}

export type PendingBanner = { content: NotificationContent; tap: () => void; close: () => void };

/** The banner that the app has to draw itself, where the system shows none. */
export function usePendingBanner(): PendingBanner | null {
  return null;
}
