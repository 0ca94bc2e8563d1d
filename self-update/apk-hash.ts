/*
 * Computes the SHA-256 digest of a downloaded file and compares sizes and digests with expected
 * ones. The native module is tried first if there is one; without it, or when it fails for a
 * reason other than a cancel, the file is read again from the start in chunks. Both ways report to
 * the same callbacks and ask the same isCancelled. The two verify functions only compare; what
 * follows from a mismatch is up to the caller.
 */
import { openApk } from "./apk-reader";
import { HashCancelledError, sha256InChunks } from "./sha256-in-chunks";

import { type NativeFileHash, nativeFileHash } from "@/platform/file-hash";

export type HashOptions = {
  /** The size that the manifest names. */
  expectedBytes: number;
  onProgress(bytesDone: number, totalBytes: number): void;
  isCancelled(): boolean;
};

export const NATIVE_HASH_CANCELLED_CODE = "ERR_HASH_CANCELLED";
const CANCEL_POLL_MS = 200;

let jobCount = 0;

export function chooseHashPath(device: {
  platformOS: string;
  nativeModuleAvailable: boolean;
}): "native" | "in-thread" {
  return device.platformOS === "android" && device.nativeModuleAvailable ? "native" : "in-thread";
}

/**
 * Any error without the cancel code, null or a plain string included, leads to the second attempt
 * in chunks.
 */
export function nativeHashFailureAction(error: unknown): "cancelled" | "fall-back" {
  const isCancel =
    typeof error === "object" &&
    error !== null &&
    "code" in error &&
    error.code === NATIVE_HASH_CANCELLED_CODE;
  return isCancel ? "cancelled" : "fall-back";
}

/** The digest as hexadecimal text. Fails with a `HashCancelledError` when cancelled, whichever way the file is read. */
export async function sha256OfDownloadedApk(localUri: string, options: HashOptions): Promise<string> {
  const path = chooseHashPath({ platformOS: "android", nativeModuleAvailable: nativeFileHash !== null });
  // The second condition narrows the type: the answer of chooseHashPath doesn't tell the compiler
  // that nativeFileHash isn't null.
  if (path === "native" && nativeFileHash) {
    try {
      const digest = await sha256Native(nativeFileHash, localUri, options);
      // A cancel can fall between the last poll and the digest. The digest is then dropped, and
      // the check after the block throws.
      if (!options.isCancelled()) return digest;
    } catch (error) {
      if (nativeHashFailureAction(error) === "cancelled") throw new HashCancelledError();
    }
    // Also catches a native failure of another kind after a cancel, which would otherwise start a
    // second reading.
    if (options.isCancelled()) throw new HashCancelledError();
  }
  return sha256InThread(localUri, options);
}

export async function sha256Native(
  module: NativeFileHash,
  localUri: string,
  { expectedBytes, onProgress, isCancelled }: HashOptions,
): Promise<string> {
  // The counter keeps two jobs apart that start within the same millisecond.
  const jobId = `apk-${Date.now()}-${++jobCount}`;
  const progress = module.addListener("progress", (event) => {
    if (event.jobId !== jobId) return;
    onProgress(event.bytesHashed, event.totalBytes > 0 ? event.totalBytes : expectedBytes);
  });
  // isCancelled can only be asked, so a cancel reaches the module up to about 200 ms late.
  const poll = setInterval(() => {
    if (isCancelled()) module.cancel(jobId);
  }, CANCEL_POLL_MS);
  try {
    onProgress(0, expectedBytes);
    // The await matters: without it the finally block would stop the poll and the progress while
    // the file is still being hashed.
    return await module.sha256File(localUri, jobId);
  } finally {
    clearInterval(poll);
    progress.remove();
  }
}

async function sha256InThread(
  localUri: string,
  { expectedBytes, onProgress, isCancelled }: HashOptions,
): Promise<string> {
  const apk = await openApk(localUri);
  try {
    const totalBytes = apk.size ?? expectedBytes;
    const digest = await sha256InChunks({ totalBytes, readChunk: apk.read, onProgress, isCancelled });
    // The digest of a beginning says nothing about a file of unknown length.
    if (apk.size === null && (await apk.read(totalBytes, 1)).length > 0) {
      throw new Error("The file is longer than it should be");
    }
    return digest;
  } finally {
    apk.close();
  }
}

export function verifyDownloadedSize(
  actual: number | null,
  expected: number,
): "unknown" | "match" | "mismatch" {
  if (actual === null) return "unknown";
  return actual === expected ? "match" : "mismatch";
}

export function verifyDownloadedFile(actualDigest: string, expectedDigest: string): "match" | "mismatch" {
  // Case and outer spaces don't count: " AB" equals "ab".
  const plain = (digest: string) => digest.trim().toLowerCase();
  return plain(actualDigest) === plain(expectedDigest) ? "match" : "mismatch";
}
