import { requireOptionalNativeModule } from "expo";

export type HashProgress = { jobId: string; bytesHashed: number; totalBytes: number };

/** Hashes a file outside the app's thread. */
export type NativeFileHash = {
  /** Hexadecimal text. A cancelled job fails with the code "ERR_HASH_CANCELLED". */
  sha256File(localUri: string, jobId: string): Promise<string>;
  cancel(jobId: string): void;
  addListener(name: "progress", listener: (event: HashProgress) => void): { remove(): void };
};

export const nativeFileHash = requireOptionalNativeModule<NativeFileHash>("TalinkoraFileHash");
