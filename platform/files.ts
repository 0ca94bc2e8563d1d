import { File } from "expo-file-system";

export async function readFileBytes(uri: string): Promise<Uint8Array> {
  return new File(uri).bytes();
}

/** The size as the file system knows it; null for a missing file or an unknown size. */
export async function fileSize(uri: string): Promise<number | null> {
  const file = new File(uri);
  return file.exists ? file.size : null;
}

export function fileExists(uri: string): boolean {
  return new File(uri).exists;
}

/** A missing file counts as deleted. */
export async function deleteFile(uri: string): Promise<void> {
  const file = new File(uri);
  if (file.exists) file.delete();
}
