import { decodeBase64ToBytes } from "./base64-bytes";

import { legacyFileSize, openFileHandle, readRangeAsBase64 } from "@/platform/update-files";

export type ApkReader = {
  /** Null when the file system can't tell it. */
  size: number | null;
  /** At most that many bytes: fewer at the end of the file. */
  read(offset: number, length: number): Uint8Array | Promise<Uint8Array>;
  close(): void;
};

export async function openApk(localUri: string): Promise<ApkReader> {
  try {
    return openWithFileHandle(localUri);
  } catch {
    return openWithLegacyReader(localUri);
  }
}

export function openWithFileHandle(localUri: string): ApkReader {
  return openFileHandle(localUri);
}

export async function openWithLegacyReader(localUri: string): Promise<ApkReader> {
  return {
    size: await legacyFileSize(localUri),
    read: async (offset, length) => decodeBase64ToBytes(await readRangeAsBase64(localUri, offset, length)),
    close: () => undefined,
  };
}
