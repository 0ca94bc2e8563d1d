import type { DeviceNetworkState } from "./network-state";

/** A browser doesn't tell which connection it has, so none is taken for a costly one. */
const current = (): DeviceNetworkState => ({ isConnected: window.navigator.onLine, type: "WIFI" });

export async function readNetworkState(): Promise<DeviceNetworkState> {
  return current();
}

export function onNetworkStateChange(listener: (state: DeviceNetworkState) => void): () => void {
  const tell = () => listener(current());
  window.addEventListener("online", tell);
  window.addEventListener("offline", tell);
  return () => {
    window.removeEventListener("online", tell);
    window.removeEventListener("offline", tell);
  };
}
