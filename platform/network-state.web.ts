import type { DeviceNetworkState } from "./network-state";

const current = (): DeviceNetworkState => ({ isConnected: window.navigator.onLine });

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
