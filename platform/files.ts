import { Directory, File, FileMode, Paths } from "expo-file-system";
import { copyAsync } from "expo-file-system/legacy";

import { randomUuid } from "./crypto";

/** A document that another app hands out, and that stays the member's own. */
const isForeign = (uri: string) => uri.startsWith("content:");

/** Fails for a file that can't be read. The phone sends it from where it lies, so its content needn't be here. */
export async function readForUpload(uri: string): Promise<Uint8Array | null> {
  new File(uri).open(FileMode.ReadOnly).close();
  return null;
}

/** The size as the file system knows it; null for a missing file or an unknown size. */
export async function fileSize(uri: string): Promise<number | null> {
  const file = new File(uri);
  if (!file.exists) return null;
  // Another app that doesn't know it says 0.
  return isForeign(uri) ? file.size || null : file.size;
}

export function fileExists(uri: string): boolean {
  return new File(uri).exists;
}

/** A missing file counts as deleted. */
export async function deleteFile(uri: string): Promise<void> {
  if (isForeign(uri)) return;
  const file = new File(uri);
  if (file.exists) file.delete();
}

/** Where the phone puts what is recorded, picked, taken or converted; copies made by `ownFile` lie beside them. */
const WORK_FOLDERS = ["Audio", "Camera", "DocumentPicker", "ImageManipulator", "ImagePicker"];
const COPY = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/;

const STARTED_AT = Date.now();

/**
 * They go once they were used, but an app that was ended leaves them. Those of this run stay: a post whose sign-in ran
 * out waits with its photos. What can't be deleted now goes next time.
 */
export async function deleteWorkFiles(): Promise<void> {
  const left = Paths.cache
    .list()
    .flatMap((entry) => {
      if (entry instanceof Directory) return WORK_FOLDERS.includes(entry.name) ? entry.list() : [];
      return COPY.test(entry.name) ? [entry] : [];
    })
    .filter((entry) => entry instanceof File && (entry.lastModified ?? 0) < STARTED_AT);
  await Promise.allSettled(left.map(async (file) => file.delete()));
}

/**
 * The same file, or the app's own copy of another app's document, which may come in pieces and of unknown size.
 * Whoever asked deletes the copy.
 */
export async function ownFile(uri: string): Promise<string> {
  if (!isForeign(uri)) return uri;
  const copy = new File(Paths.cache, randomUuid()).uri;
  try {
    // The file's own `copy` makes an empty one of a document that comes as a stream.
    await copyAsync({ from: uri, to: copy });
    return copy;
  } catch (error) {
    await deleteFile(copy);
    throw error;
  }
}
