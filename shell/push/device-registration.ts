import { buildConfig } from "@/platform/build-config";
import { ensureCallNotificationChannel } from "@/platform/calls-native";
import {
  askNotificationPermission,
  createNotificationChannel,
  readNotificationPermission,
} from "@/platform/local-notifications";
import { deletePushToken, getPushToken } from "@/platform/push-messaging";
import { secureStorage } from "@/platform/secure-storage";
import type { ApiClient } from "@/shell/api/api-client";
import { createPersistedStore } from "@/shell/persisted-store";
import { settleWithin } from "@/shell/settle-within";
import { singleFlight } from "@/shell/single-flight";
import { createStore } from "@/shell/store";
import { appVariant } from "@/shell/variant/app-variant";

export type DeviceRegistration = {
  token: string;
  provider: "fcm";
  platform: "android";
  appVariant: string;
  nativeCalls: true;
  appVersionCode?: number;
};

export type PushRegistrationStatus = "unknown" | "no-permission" | "no-token" | "registered" | "failed";

export const CHANNEL_ID = "messages";
/** Created by the native calls module, which owns its settings. */
export const CALLS_CHANNEL_ID = "calls";

const DEVICE_PATH = "/notifications/devices";
const TOKEN_KEY = "talinkora.push.device-token";

/** Whether the server may still send a signed-out member's messages to the token that this phone has now. */
const formerMembersToken = createPersistedStore({
  storage: secureStorage,
  key: "talinkora.push.former-members-token",
  initial: false,
  parse: (text) => text === "true",
  serialize: String,
});

const status = createStore<PushRegistrationStatus>("unknown");
export const pushRegistration = status.get;
export const setPushRegistration = status.set;
export const subscribePushRegistration = status.subscribe;

export async function registerDevice(api: ApiClient, body: DeviceRegistration): Promise<void> {
  await api.request(DEVICE_PATH, { method: "POST", body });
  // The token is this member's from now on.
  await formerMembersToken.update(() => false);
  await secureStorage.setItem(TOKEN_KEY, body.token);
}

/** Part of signing out: never fails, and gives the server no longer than the limit. */
export async function unregisterDevice(api: ApiClient, limitMs: number): Promise<void> {
  const token = await secureStorage.getItem(TOKEN_KEY).catch(() => null);
  if (!token) return;
  const limit = new AbortController();
  const request = api.request(DEVICE_PATH, { method: "DELETE", body: { token }, signal: limit.signal });
  const answer = await settleWithin(request, limitMs);
  limit.abort();
  if (!answer?.ok) await formerMembersToken.update(() => true);
  await secureStorage.deleteItem(TOKEN_KEY).catch(() => undefined);
}

/**
 * After a sign-out that the server didn't hear of, the push service has to forget the token itself, or the
 * phone goes on showing that member's messages. It needs a connection for that: ask again until it has worked.
 */
export const forgetFormerMember = singleFlight(async () => {
  if (!(await formerMembersToken.load())) return;
  try {
    await deletePushToken();
  } catch {
    return;
  }
  await formerMembersToken.update(() => false);
});

export async function createChannels(): Promise<void> {
  await createNotificationChannel({
    id: CHANNEL_ID,
    name: "Сообщения",
    description: "Переписка, заявки и новости. Звонки — отдельная категория.",
  });
  ensureCallNotificationChannel();
}

async function notificationsPermitted(): Promise<boolean> {
  const permission = await readNotificationPermission();
  if (permission.granted || !permission.canAskAgain) return permission.granted;
  return (await askNotificationPermission()).granted;
}

export function installedVersionCode(value: unknown): number | undefined {
  return typeof value === "number" && Number.isInteger(value) && value > 0 ? value : undefined;
}

async function sendToken(api: ApiClient, token: string): Promise<"registered" | "failed"> {
  try {
    const { contour, channel } = appVariant();
    const appVersionCode = installedVersionCode(buildConfig().androidVersionCode);
    await registerDevice(api, {
      token,
      provider: "fcm",
      platform: "android",
      appVariant: `${contour}-${channel}`,
      nativeCalls: true,
      ...(appVersionCode === undefined ? {} : { appVersionCode }),
    });
    return "registered";
  } catch {
    return "failed";
  }
}

async function attemptRegistration(
  api: ApiClient,
  isCancelled: () => boolean,
): Promise<PushRegistrationStatus> {
  // Under way or still to come, it would otherwise take the token that is registered now.
  await forgetFormerMember();
  try {
    await createChannels();
    const permitted = await notificationsPermitted();
    if (isCancelled()) return "unknown";
    if (!permitted) return "no-permission";
  } catch {
    return "failed";
  }
  const token = await getPushToken().catch(() => "");
  if (!token) return "no-token";
  return isCancelled() ? "unknown" : sendToken(api, token);
}

/** Readies the phone for notifications and tells the server about it. An attempt given up changes nothing. */
export async function registerThisDevice(
  api: ApiClient,
  isCancelled: () => boolean = () => false,
): Promise<PushRegistrationStatus> {
  const outcome = await attemptRegistration(api, isCancelled);
  if (isCancelled()) return "unknown";
  setPushRegistration(outcome);
  return outcome;
}

export async function sendDeviceToken(api: ApiClient, token: string): Promise<PushRegistrationStatus> {
  const outcome = await sendToken(api, token);
  setPushRegistration(outcome);
  return outcome;
}
