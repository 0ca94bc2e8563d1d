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
import { errorForLog, isNetworkError } from "@/shell/api/error-text";
import { createPersistedStore } from "@/shell/persisted-store";
import { settleWithin } from "@/shell/settle-within";
import { singleFlight } from "@/shell/single-flight";
import { createStore } from "@/shell/store";
import { appVariant } from "@/shell/variant/app-variant";
import { parseInstalledVersionCode } from "@/shell/variant/version-code";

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

const RECEIVERS = ["nobody", "member", "former-member"] as const;

/** Whose messages the server may send to the push token that this phone has now. */
const receiver = createPersistedStore<(typeof RECEIVERS)[number]>({
  storage: secureStorage,
  key: "talinkora.push.receiver",
  initial: "nobody",
  parse: (text) => RECEIVERS.find((known) => known === text) ?? "nobody",
  serialize: String,
});

let latestRegistration = 0;
let registrationsUnderWay = 0;

const status = createStore<PushRegistrationStatus>("unknown");
export const pushRegistration = status.get;
export const setPushRegistration = status.set;
export const subscribePushRegistration = status.subscribe;

export async function registerDevice(api: ApiClient, body: DeviceRegistration): Promise<void> {
  // From now on, whether or not an answer comes.
  await receiver.update(() => "member");
  const own = ++latestRegistration;
  registrationsUnderWay += 1;
  try {
    await api.request(DEVICE_PATH, { method: "POST", body });
  } finally {
    registrationsUnderWay -= 1;
  }
  // A late answer may belong to a member who is gone.
  if (own === latestRegistration) await secureStorage.setItem(TOKEN_KEY, body.token);
}

/** Part of signing out: never fails, and gives the server no longer than the limit. */
export async function unregisterDevice(api: ApiClient, limitMs: number): Promise<void> {
  const token = await secureStorage.getItem(TOKEN_KEY).catch(() => null);
  if (!token) return;
  // One that is still on its way may reach the server last.
  const isLastWord = registrationsUnderWay === 0;
  const limit = new AbortController();
  const request = api.request(DEVICE_PATH, { method: "DELETE", body: { token }, signal: limit.signal });
  const answer = await settleWithin(request, limitMs);
  limit.abort();
  if (answer?.ok && isLastWord) await receiver.update(() => "nobody");
  await secureStorage.deleteItem(TOKEN_KEY).catch(() => undefined);
}

/**
 * For a phone on which nobody is signed in. Where the server may still send it the former member's messages, the
 * push service has to forget the token itself. It needs a connection for that: ask again until it has worked.
 */
export function forgetFormerMember(): Promise<void> {
  forgetting = receiver
    .update((whose) => (whose === "member" ? "former-member" : whose))
    .then(giveUpFormerToken);
  return forgetting;
}
let forgetting = Promise.resolve();

const giveUpFormerToken = singleFlight(async () => {
  if ((await receiver.load()) !== "former-member") return;
  try {
    await deletePushToken();
  } catch {
    return;
  }
  await secureStorage.deleteItem(TOKEN_KEY).catch(() => undefined);
  await receiver.update(() => "nobody");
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

async function sendToken(api: ApiClient, token: string): Promise<"registered" | "failed"> {
  try {
    const { contour, channel } = appVariant();
    const appVersionCode = parseInstalledVersionCode(buildConfig().androidVersionCode) ?? undefined;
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

/** Without a connection the push service has no token to give either. That says nothing against this build. */
function isPassing(error: unknown): boolean {
  return isNetworkError(error) || /SERVICE_NOT_AVAILABLE|INTERNAL_SERVER_ERROR/.test(errorForLog(error));
}

async function attemptRegistration(
  api: ApiClient,
  isCancelled: () => boolean,
): Promise<PushRegistrationStatus> {
  // Under way or still to come, it would otherwise take the token that is registered now.
  await forgetting;
  await giveUpFormerToken();
  try {
    await createChannels();
    const permitted = await notificationsPermitted();
    if (isCancelled()) return "unknown";
    if (!permitted) return "no-permission";
  } catch {
    return "failed";
  }
  let token: string;
  try {
    token = await getPushToken();
  } catch (error) {
    return isPassing(error) ? "failed" : "no-token";
  }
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
