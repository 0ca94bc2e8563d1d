import { secureStorage } from "@/platform/secure-storage";
import { parseInstalledVersionCode } from "@/shell/variant/version-code";

const KEY = "tk.selfUpdate.dismissedUntilVersionCode";

/** Never fails: a member whose answer can't be read is asked again. */
export async function readDismissedUntilVersionCode(): Promise<number | null> {
  try {
    return parseInstalledVersionCode(Number((await secureStorage.getItem(KEY)) ?? ""));
  } catch {
    return null;
  }
}

export async function writeDismissedUntilVersionCode(versionCode: number): Promise<void> {
  await secureStorage.setItem(KEY, String(versionCode));
}
