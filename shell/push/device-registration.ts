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
import { settleWithin } from "@/shell/settle-within";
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
/** Signing out doesn't wait long, and the next member may register soon after. */
const UNREGISTER_LIMIT_MS = 1500;

const status = createStore<PushRegistrationStatus>("unknown");
export const pushRegistration = status.get;
export const setPushRegistration = status.set;
export const subscribePushRegistration = status.subscribe;

export async function registerDevice(api: ApiClient, body: DeviceRegistration): Promise<void> {
  await api.request(DEVICE_PATH, { method: "POST", body });
  await secureStorage.setItem(TOKEN_KEY, body.token);
}

/** Part of signing out; never fails. */
export async function unregisterDevice(api: ApiClient): Promise<void> {
  const token = await secureStorage.getItem(TOKEN_KEY).catch(() => null);
  if (!token) return;
  const limit = new AbortController();
  const request = api.request(DEVICE_PATH, { method: "DELETE", body: { token }, signal: limit.signal });
  const answer = await settleWithin(request, UNREGISTER_LIMIT_MS);
  limit.abort();
  // The server goes on sending the member's messages to this token, so the token itself has to go.
  if (!answer?.ok) deletePushToken().catch(() => undefined);
  await secureStorage.deleteItem(TOKEN_KEY).catch(() => undefined);
}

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
