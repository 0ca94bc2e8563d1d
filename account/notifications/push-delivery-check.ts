/*
 * Gathers what is known of delivery to this phone in one store and carries out the steps that may
 * mend it. A check first compares the system permission with the known registration. Then it
 * either reads the channels and asks the server, or, after a visit to the settings or a new
 * permission, registers the phone and asks after that. `start` ties this to the app's phases and
 * to registrations made elsewhere. Questions may overlap, so the checks share a counter, the time
 * of the last accepted answer and two flags.
 */
import {
  shouldRefreshDelivery,
  type CheckReason,
  type DeliveryAction,
  type DeliveryFacts,
} from "./push-delivery";
import { createDeliveryStatusApi } from "./push-delivery-api";

import { onAppPhaseChange } from "@/platform/app-state";
import { readNotificationPermission } from "@/platform/local-notifications";
import {
  openChannelSettings,
  openNotificationSettings,
  readChannelState,
} from "@/platform/notification-settings";
import type { ApiClient } from "@/shell/api/api-client";
import {
  CALLS_CHANNEL_ID,
  CHANNEL_ID,
  pushRegistration,
  registerThisDevice,
  setPushRegistration,
  subscribePushRegistration,
} from "@/shell/push/device-registration";
import { createStore, type ReadableStore } from "@/shell/store";

export type DeliveryCheck = ReadableStore<DeliveryFacts> & {
  /** Follows what happens to the app and to its registration until the result is called. */
  start: () => () => void;
  check: (reason: CheckReason) => Promise<void>;
  act: (action: DeliveryAction) => Promise<void>;
};

/** Finds out whether notifications reach this phone, and does what helps. Nothing in it fails. */
export function createDeliveryCheck(api: ApiClient): DeliveryCheck {
  const server = createDeliveryStatusApi(api);
  const facts = createStore<DeliveryFacts>({
    registration: pushRegistration(),
    channels: { messages: "unknown", calls: "unknown" },
    status: null,
    statusFailed: false,
  });
  // Merges into the facts as they are at this moment, so channels and status can arrive in either
  // order without undoing each other.
  const change = (part: Partial<DeliveryFacts>) => facts.set({ ...facts.get(), ...part });
  // Number of the latest question to the server. An answer to an earlier one is dropped.
  let newest = 0;
  // Time of the last accepted answer, null before the first. A failed question leaves it alone, so
  // it does not start a new minute.
  let checkedAt: number | null = null;
  // True while `register` runs. It asks the server itself at the end, and the follower in `start`
  // would otherwise ask a second time.
  let registering = false;
  let inSettings = false;

  async function readChannels(): Promise<void> {
    const [messages, calls] = await Promise.all([
      readChannelState(CHANNEL_ID),
      readChannelState(CALLS_CHANNEL_ID),
    ]);
    change({ channels: { messages, calls } });
  }

  async function askServer(reason: CheckReason): Promise<void> {
    // A question held back here takes no number, so one that is already on its way still counts.
    if (!shouldRefreshDelivery({ reason, checkedAt, now: performance.now() })) return;
    const current = ++newest;
    const status = await server.status().catch(() => null);
    // If question 1 is answered after question 2 was sent, `newest` is 2 and the older answer must
    // not overwrite the newer.
    if (current !== newest) return;
    if (status) checkedAt = performance.now();
    // A failure also clears the earlier status, so the verdict does not rest on an answer that
    // could not be confirmed.
    change({ status, statusFailed: status === null });
  }

  /** The permission may change without the card's button. Tells whether it was given since the last registration. */
  async function isPermittedAnew(): Promise<boolean> {
    const permission = await readNotificationPermission().catch(() => null);
    const known = pushRegistration();
    // Nothing is concluded from a permission that could not be read, nor before the registration
    // has a known state.
    if (permission === null || known === "unknown") return false;
    if (!permission.granted) setPushRegistration("no-permission");
    else if (known === "no-permission") setPushRegistration("unknown");
    // `known` was read before the change above, so a new permission is still recognised here. The
    // next check finds another state, and one permission does not register the phone twice.
    return permission.granted && known === "no-permission";
  }

  async function findOut(reason: CheckReason): Promise<void> {
    await Promise.all([readChannels(), askServer(reason)]);
  }

  async function register(): Promise<void> {
    registering = true;
    await registerThisDevice(api);
    registering = false;
    // "manual" gets past the freshness limit: an answer from before the registration may not count
    // this phone.
    await findOut("manual");
  }

  async function check(reason: CheckReason): Promise<void> {
    const comesFromSettings = inSettings && reason === "foreground";
    // Cleared before the first await, so a second return to the app in the meantime does not
    // register again. A "focus" check leaves the flag for the real return.
    if (comesFromSettings) inSettings = false;
    const permittedAnew = await isPermittedAnew();
    if (!comesFromSettings && !permittedAnew) return findOut(reason);
    // On a weak line the registration takes its time, and the member has just switched them on.
    await Promise.all([readChannels(), register()]);
  }

  function visit(openSettings: () => Promise<void>): Promise<void> {
    // Set before the settings open, because the member may be back before the promise of
    // `openSettings` resolves.
    inSettings = true;
    return openSettings();
  }

  return {
    get: facts.get,
    subscribe: facts.subscribe,
    check,
    start() {
      const followRegistration = () => {
        change({ registration: pushRegistration() });
        // What the server said before it knew this phone no longer holds.
        if (pushRegistration() === "registered" && !registering) void askServer("manual");
      };
      // The registration may have changed between creating the check and starting it, and the
      // subscription reports only what comes later.
      change({ registration: pushRegistration() });
      const stopRegistration = subscribePushRegistration(followRegistration);
      const stopPhases = onAppPhaseChange((phase) => {
        if (phase === "active") void check("foreground");
      });
      return () => {
        stopRegistration();
        stopPhases();
      };
    },
    act(action) {
      switch (action) {
        case "settings":
          return visit(openNotificationSettings);
        case "messages-channel-settings":
          return visit(() => openChannelSettings(CHANNEL_ID));
        case "calls-channel-settings":
          return visit(() => openChannelSettings(CALLS_CHANNEL_ID));
        case "retry":
          // Sends the registration again and then asks, whereas "recheck" only reads the channels
          // and asks.
          return register();
        case "recheck":
          return findOut("manual");
        case "none":
          return Promise.resolve();
      }
    },
  };
}
