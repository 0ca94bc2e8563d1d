import {
  pushRegistration,
  registerThisDevice,
  sendDeviceToken,
  setPushRegistration,
} from "./device-registration";

import { onAppPhaseChange } from "@/platform/app-state";
import { readNotificationPermission } from "@/platform/local-notifications";
import { onPushTokenRefresh } from "@/platform/push-messaging";
import type { ApiClient } from "@/shell/api/api-client";
import { cameOnline } from "@/shell/connectivity/connectivity";
import { onConnectivityChange } from "@/shell/connectivity/use-connectivity";

/** For the time of a sign-in, which ends with a call of the result. */
export function keepDeviceRegistered(api: ApiClient): () => void {
  let cancelled = false;
  const register = () => registerThisDevice(api, () => cancelled);
  let attempts: Promise<unknown> = register();

  /** A missing connection may be back, and a permission may have been given in the settings. Asks for nothing. */
  async function makeUp(): Promise<void> {
    const status = pushRegistration();
    if (cancelled || status === "registered" || status === "unknown") return;
    const permission = await readNotificationPermission().catch(() => null);
    if (permission?.granted) await register();
  }
  // The attempt under way may have begun without a connection, and fail yet.
  const tryAgain = () => void (attempts = attempts.then(makeUp));

  const stopListening = [
    onPushTokenRefresh((token) => {
      if (!cancelled) void sendDeviceToken(api, token);
    }),
    onConnectivityChange((previous, current) => {
      if (cameOnline(previous, current)) tryAgain();
    }),
    onAppPhaseChange((phase) => {
      if (phase === "active") tryAgain();
    }),
  ];
  return () => {
    cancelled = true;
    for (const stop of stopListening) stop();
    setPushRegistration("unknown");
  };
}
