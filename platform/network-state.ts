import * as Network from "expo-network";

/** Each flag is undetermined while the system has not told. */
export type DeviceNetworkState = { isConnected?: boolean; isInternetReachable?: boolean };

export function readNetworkState(): Promise<DeviceNetworkState> {
  return Network.getNetworkStateAsync();
}

export function onNetworkStateChange(listener: (state: DeviceNetworkState) => void): () => void {
  const subscription = Network.addNetworkStateListener(listener);
  return () => subscription.remove();
}
