import Constants from "expo-constants";
import { ActivityAction, startActivityAsync } from "expo-intent-launcher";
import { AndroidImportance, getNotificationChannelAsync } from "expo-notifications";
import { Platform } from "react-native";

import { onAppPhaseChange } from "./app-state";
import { openAppSettings } from "./browser";

/** What the member has made of a category of notifications in the phone's settings. */
export type ChannelState = "on" | "off" | "unknown";

/** Android 8. Before it, a page of the same name closes at once, because it wants to be asked in another way. */
const FIRST_WITH_PAGES = 26;

const APP_PACKAGE = "android.provider.extra.APP_PACKAGE";
const CHANNEL_ID = "android.provider.extra.CHANNEL_ID";

function channelStateFrom(importance: AndroidImportance | undefined): ChannelState {
  if (importance === undefined || importance === AndroidImportance.UNKNOWN) return "unknown";
  return importance === AndroidImportance.NONE ? "off" : "on";
}

export async function readChannelState(channelId: string): Promise<ChannelState> {
  try {
    return channelStateFrom((await getNotificationChannelAsync(channelId))?.importance);
  } catch {
    return "unknown";
  }
}

/** The app's notifications in the phone's settings, or else the app's own page there. Never fails. */
export async function openNotificationSettings(): Promise<void> {
  await openPage(ActivityAction.APP_NOTIFICATION_SETTINGS)
    .catch(openAppSettings)
    .catch(() => undefined);
}

/** One category of them. Never fails. */
export async function openChannelSettings(channelId: string): Promise<void> {
  await openPage(ActivityAction.CHANNEL_NOTIFICATION_SETTINGS, { [CHANNEL_ID]: channelId }).catch(
    openNotificationSettings,
  );
}

/**
 * Fails where the phone has no such page. The launcher answers once the member is back, and on some phones not at
 * all, so the page counts as opened as soon as the app is left.
 */
async function openPage(action: ActivityAction, extra: Record<string, string> = {}): Promise<void> {
  if (Number(Platform.Version) < FIRST_WITH_PAGES) throw new Error("The phone has no such page");
  const appPackage = Constants.expoConfig?.android?.package ?? "com.talinkora.app";
  let stopWatching = () => {};
  const left = new Promise<void>((resolve) => {
    stopWatching = onAppPhaseChange((phase) => {
      if (phase !== "active") resolve();
    });
  });
  const launch = startActivityAsync(action, { extra: { [APP_PACKAGE]: appPackage, ...extra } });
  await Promise.race([launch, left]).finally(stopWatching);
}
