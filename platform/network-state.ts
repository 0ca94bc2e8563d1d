import * as Network from "expo-network";

import { onAppPhaseChange } from "./app-state";

/** By then the system knows its networks again after a loss, or after the app was asleep. */
const SETTLED_AFTER_MS = 2000;

/** Each is undetermined while the system has not told. The type is "WIFI", "CELLULAR" or another. */
export type DeviceNetworkState = { isConnected?: boolean; isInternetReachable?: boolean; type?: string };

/** Reachable means that Google's own check has passed. Where that is blocked, the portal may answer all the same. */
function trusted({ isInternetReachable, ...state }: DeviceNetworkState): DeviceNetworkState {
  return { ...state, isInternetReachable: isInternetReachable || undefined };
}

export async function readNetworkState(): Promise<DeviceNetworkState> {
  return trusted(await Network.getNetworkStateAsync());
}

export function onNetworkStateChange(listener: (state: DeviceNetworkState) => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  // To an app that was asleep, old news of a lost network may come last, with nothing to correct it.
  const lookAgain = () => {
    clearTimeout(timer);
    timer = setTimeout(() => void readNetworkState().then(listener, () => undefined), SETTLED_AFTER_MS);
  };
  const subscription = Network.addNetworkStateListener((state) => {
    listener(trusted(state));
    lookAgain();
  });
  const stopWatching = onAppPhaseChange((phase) => {
    if (phase === "active") lookAgain();
  });
  return () => {
    clearTimeout(timer);
    subscription.remove();
    stopWatching();
  };
}
