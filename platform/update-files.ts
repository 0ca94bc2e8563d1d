import { File, FileMode } from "expo-file-system";
import {
  EncodingType,
  cacheDirectory,
  createDownloadResumable,
  getContentUriAsync,
  getInfoAsync,
  readAsStringAsync,
  readDirectoryAsync,
} from "expo-file-system/legacy";

export type FileDownload = {
  /**
   * The written file, or nothing when it was cancelled or the phone is full. Fails when the connection does. Once it
   * has settled nothing is written any more.
   */
  finished: Promise<string | null>;
  cancel(): Promise<void>;
};

/** Ends in "/". */
export function cacheFolder(): string | null {
  return cacheDirectory;
}

export async function listCacheFolder(): Promise<string[]> {
  return cacheDirectory ? readDirectoryAsync(cacheDirectory) : [];
}

/** A missing file counts as deleted. */
export async function deleteCachedFile(localUri: string): Promise<void> {
  const file = new File(localUri);
  if (file.exists) file.delete();
}

/**
 * Writes whatever the server answers, an error page too. The older file interface does it, because only there a
 * cancel never gets lost and always ends the download. A connection that gives nothing for a minute has failed.
 */
export function downloadToFile(
  address: string,
  localUri: string,
  onProgress: (bytesWritten: number, bytesExpected: number) => void,
): FileDownload {
  const download = createDownloadResumable(address, localUri, {}, (progress) =>
    onProgress(progress.totalBytesWritten, progress.totalBytesExpectedToWrite),
  );
  const finished = download.downloadAsync().then(
    (result) => result?.uri ?? null,
    (error: unknown) => {
      if (error instanceof Error && error.message.includes("ENOSPC")) return null;
      throw error;
    },
  );
  return { finished, cancel: () => download.cancelAsync() };
}

/** Fails when the file can't be opened. */
export function openFileHandle(localUri: string) {
  const handle = new File(localUri).open(FileMode.ReadOnly);
  return {
    size: handle.size,
    read(offset: number, length: number): Uint8Array | Promise<Uint8Array> {
      handle.offset = offset;
      return handle.readBytes(length);
    },
    close: () => handle.close(),
  };
}

/** As the older file interface knows it; null for a missing file. */
export async function legacyFileSize(localUri: string): Promise<number | null> {
  const info = await getInfoAsync(localUri);
  return info.exists ? info.size : null;
}

export function readRangeAsBase64(localUri: string, position: number, length: number): Promise<string> {
  return readAsStringAsync(localUri, { encoding: EncodingType.Base64, position, length });
}

/** The address under which other apps may be let read the file. */
export function contentAddress(localUri: string): Promise<string> {
  return getContentUriAsync(localUri);
}
