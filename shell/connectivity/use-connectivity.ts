import { useEffect, useEffectEvent } from "react";

import { connectivityFromState, shouldReloadOnReconnect, type Connectivity } from "./connectivity";

import { onNetworkStateChange, readNetworkState, type DeviceNetworkState } from "@/platform/network-state";
import { settleWithin } from "@/shell/settle-within";
import { createStore, useStore, type ReadableStore } from "@/shell/store";

/** The device's connectivity, followed from the first subscriber on for as long as the process lives. */
export const connectivity: ReadableStore<Connectivity> = followNetworkState();

function followNetworkState(): ReadableStore<Connectivity> {
  const store = createStore<Connectivity>("unknown");
  let following = false;
  const follow = () => {
    following = true;
    let told = false;
    let reachable: boolean | undefined;
    const take = (state: DeviceNetworkState) => {
      told = true;
      // The internet may have been away on a network that stayed: what failed meanwhile hears of its return.
      if (state.isInternetReachable && !reachable) store.set("unknown");
      reachable = state.isInternetReachable;
      store.set(connectivityFromState(state));
    };
    onNetworkStateChange(take);
    readNetworkState().then(
      (state) => {
        if (!told) take(state);
      },
      () => undefined,
    );
  };
  return {
    get: store.get,
    subscribe(listener) {
      if (!following) follow();
      return store.subscribe(listener);
    },
  };
}

/** Asks the system once; "unknown" when it does not answer in time. */
export async function probeConnectivity(limitMs: number): Promise<Connectivity> {
  const answer = await settleWithin(readNetworkState(), limitMs);
  return answer?.ok ? connectivityFromState(answer.value) : "unknown";
}

export function useConnectivity(): Connectivity {
  return useStore(connectivity);
}

type OnChange = (previous: Connectivity, current: Connectivity) => void;

/** Calls `onChange` once for every change until the result is called. */
export function onConnectivityChange(onChange: OnChange): () => void {
  let previous = connectivity.get();
  return connectivity.subscribe(() => {
    const current = connectivity.get();
    onChange(previous, current);
    previous = current;
  });
}

/** Calls the latest `onChange` once for every change. */
export function useConnectivityChange(onChange: OnChange): void {
  const tell = useEffectEvent(onChange);
  useEffect(() => onConnectivityChange((previous, current) => tell(previous, current)), []);
}

/** Loads a failed screen again each time the device comes back online. */
export function useReloadWhenOnline(failed: boolean, reload: () => void): void {
  useConnectivityChange((previous, current) => {
    if (shouldReloadOnReconnect({ failed, previous, current })) reload();
  });
}
