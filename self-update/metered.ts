import { readNetworkState } from "@/platform/network-state";

export type ConnectionInfo = { isConnected: boolean; isWifi: boolean };

export async function currentConnectionInfo(): Promise<ConnectionInfo> {
  const { isConnected = false, type } = await readNetworkState();
  return { isConnected, isWifi: type === "WIFI" };
}

/** Whatever isn't Wi-Fi may cost. Without any connection the download fails by itself and says so. */
export function shouldWarnBeforeDownload({ isConnected, isWifi }: ConnectionInfo): boolean {
  return isConnected && !isWifi;
}

export async function shouldWarnBeforeDownloadNow(): Promise<boolean> {
  return shouldWarnBeforeDownload(await currentConnectionInfo());
}
