import type { NativeFileHash } from "./file-hash";

export const nativeFileHash: NativeFileHash | null = null;
