import { isCurrentDownload } from "./apk-download";
import { downloadedApkSize } from "./apk-files";

import { openInstaller } from "@/platform/installer";
import { contentAddress } from "@/platform/update-files";

export function contentUriOf(localUri: string): Promise<string> {
  return contentAddress(localUri);
}

/**
 * Completes when the member is back, whatever they did there. Fails when the installer can't be opened, and for a
 * file that is gone or has become another download's.
 */
export async function openSystemInstaller(localUri: string, download: number): Promise<void> {
  const size = await downloadedApkSize(localUri);
  const contentUri = await contentUriOf(localUri);
  if (size === null || !isCurrentDownload(download)) throw new Error("The checked file is gone");
  await openInstaller(contentUri);
}
