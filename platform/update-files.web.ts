/*
 * Keeps downloaded files as blobs in one map, under their full address with the folder in front. A
 * download gathers the whole body first and only then enters it, so the readers never meet half a
 * file.
 */
import type { FileDownload } from "./update-files";

const FOLDER = "cache:/";
/** Stands for the phone's cache folder, for as long as the page is open. */
const files = new Map<string, Blob>();

export function cacheFolder(): string | null {
  return FOLDER;
}

export async function listCacheFolder(): Promise<string[]> {
  return Array.from(files.keys(), (localUri) => localUri.slice(FOLDER.length));
}

export async function deleteCachedFile(localUri: string): Promise<void> {
  files.delete(localUri);
}

export function downloadToFile(
  address: string,
  localUri: string,
  onProgress: (bytesWritten: number, bytesExpected: number) => void,
): FileDownload {
  const abort = new AbortController();
  const finished = receive(address, onProgress, abort.signal).then(
    (file) => {
      // A cancel can still come after the last piece was read; the file must not appear then.
      if (abort.signal.aborted) return null;
      files.set(localUri, file);
      return localUri;
    },
    (error: unknown) => {
      // The abort makes the fetch or the read fail, which counts as cancelled, not as a broken
      // connection.
      if (abort.signal.aborted) return null;
      throw error;
    },
  );
  return { finished, cancel: async () => abort.abort() };
}

async function receive(
  address: string,
  onProgress: (bytesWritten: number, bytesExpected: number) => void,
  signal: AbortSignal,
): Promise<Blob> {
  const response = await fetch(address, { signal, credentials: "omit", cache: "no-store" });
  // Without the header the size is -1; Number(null) would make it 0.
  const expected = Number(response.headers.get("content-length") ?? -1);
  const pieces: Uint8Array<ArrayBuffer>[] = [];
  let written = 0;
  const reader = response.body?.getReader();
  // At the end of the body value is undefined. A response without a body has no reader and gives
  // an empty file.
  for (let piece = await reader?.read(); piece?.value; piece = await reader?.read()) {
    pieces.push(piece.value);
    written += piece.value.length;
    onProgress(written, expected);
  }
  return new Blob(pieces);
}

function fileAt(localUri: string): Blob {
  const file = files.get(localUri);
  if (!file) throw new Error(`There is no ${localUri}`);
  return file;
}

const bytesOf = async (part: Blob) => new Uint8Array(await part.arrayBuffer());

export function openFileHandle(localUri: string) {
  const file = fileAt(localUri);
  return {
    size: file.size as number | null,
    // A slice stops at the end of the file: 4 bytes from offset 8 of a 10-byte file are 2. The
    // handle keeps its blob even if the file is deleted meanwhile.
    read: (offset: number, length: number): Uint8Array | Promise<Uint8Array> =>
      bytesOf(file.slice(offset, offset + length)),
    close: () => undefined,
  };
}

export async function legacyFileSize(localUri: string): Promise<number | null> {
  return files.get(localUri)?.size ?? null;
}

export async function readRangeAsBase64(localUri: string, position: number, length: number): Promise<string> {
  const bytes = await bytesOf(fileAt(localUri).slice(position, position + length));
  // btoa takes one character of at most 255 for each byte: 72 and 105 become "Hi", then "SGk=".
  return window.btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(""));
}

/** The name goes along, for whoever saves the file. */
export async function contentAddress(localUri: string): Promise<string> {
  return `${URL.createObjectURL(fileAt(localUri))}#${localUri.slice(FOLDER.length)}`;
}
