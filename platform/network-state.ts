import * as Network from "expo-network";

/** Each is undetermined while the system has not told. The type is "WIFI", "CELLULAR" or another. */
export type DeviceNetworkState = { isConnected?: boolean; isInternetReachable?: boolean; type?: string };

export function readNetworkState(): Promise<DeviceNetworkState> {
  return Network.getNetworkStateAsync();
}

export function onNetworkStateChange(listener: (state: DeviceNetworkState) => void): () => void {
  const subscription = Network.addNetworkStateListener(listener);
  return () => subscription.remove();
}
