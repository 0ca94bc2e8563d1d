/*
 * Computes the SHA-256 of a file chunk by chunk, so that the file needn't be in memory as a whole
 * and other work gets its turn. The caller supplies the reading; sha256InChunks asks for the
 * chunks in order, one at a time, and feed passes each in slices to a single hasher. Progress is
 * told and a cancel noticed between chunks, not within one.
 */
import { Sha256, bytesToHex } from "./sha256";

export const DEFAULT_HASH_CHUNK_BYTES = 1024 * 1024;
/** A slow phone takes long for a whole chunk, so the thread is let go within it too. */
const SLICE_BYTES = 16 * 1024;
/**
 * Compared before each slice, so a hold can last longer by the time one slice takes.
 */
const LONGEST_HOLD_MS = 30;

export class HashCancelledError extends Error {
  override readonly name = "HashCancelledError";

  constructor() {
    super("Проверка файла отменена");
  }
}

export type ChunkHashOptions = {
  totalBytes: number;
  /**
   * Has to give exactly the length asked for; any other length ends the hash with an error.
   */
  readChunk(offset: number, length: number): Uint8Array | Promise<Uint8Array>;
  chunkSize?: number;
  onProgress?(bytesDone: number, totalBytes: number): void;
  isCancelled?(): boolean;
  yieldToEventLoop?(): Promise<void>;
};

export function defaultYield(): Promise<void> {
  // A timer lets waiting events run first, which a promise that is already resolved would not.
  return new Promise((resolve) => setTimeout(resolve, 0));
}

/** The digest as lower-case hexadecimal text. A cancel counts up to the very end, also after the last chunk. */
export async function sha256InChunks(options: ChunkHashOptions): Promise<string> {
  const { totalBytes, readChunk, chunkSize = DEFAULT_HASH_CHUNK_BYTES, onProgress, isCancelled } = options;
  const { yieldToEventLoop = defaultYield } = options;
  if (!Number.isInteger(totalBytes) || totalBytes < 0) {
    throw new Error(`sha256InChunks: неверный размер файла ${totalBytes}`);
  }
  // A size of 0 would never move the position on, and the loop would not end.
  if (!Number.isInteger(chunkSize) || chunkSize <= 0) {
    throw new Error(`sha256InChunks: неверный размер куска ${chunkSize}`);
  }
  const hasher = new Sha256();
  let position = 0;
  onProgress?.(0, totalBytes);
  while (position < totalBytes) {
    if (isCancelled?.()) throw new HashCancelledError();
    const wanted = Math.min(chunkSize, totalBytes - position);
    const chunk = await readChunk(position, wanted);
    // Without this a short read would pass unnoticed and give a well-formed digest of other
    // content.
    if (chunk.length !== wanted) {
      throw new Error(
        `sha256InChunks: прочитано ${chunk.length} байт вместо ${wanted} на позиции ${position}`,
      );
    }
    await feed(hasher, chunk, yieldToEventLoop);
    position += wanted;
    onProgress?.(position, totalBytes);
    // After the last chunk there is nothing left to make room for, so no pause.
    if (position < totalBytes) await yieldToEventLoop();
  }
  if (isCancelled?.()) throw new HashCancelledError();
  return bytesToHex(hasher.digest());
}

async function feed(hasher: Sha256, chunk: Uint8Array, yieldToEventLoop: () => Promise<void>) {
  let heldSince = Date.now();
  for (let offset = 0; offset < chunk.length; offset += SLICE_BYTES) {
    if (Date.now() - heldSince > LONGEST_HOLD_MS) {
      await yieldToEventLoop();
      heldSince = Date.now();
    }
    // subarray stops at the end of the chunk, so the last slice may be shorter.
    hasher.update(chunk.subarray(offset, offset + SLICE_BYTES));
  }
}
