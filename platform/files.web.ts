/** In the browser a picked or recorded file is a blob behind an object address. */
async function readBlob(uri: string): Promise<Blob> {
  const response = await fetch(uri);
  return response.blob();
}

export async function readForUpload(uri: string): Promise<Uint8Array> {
  return new Uint8Array(await (await readBlob(uri)).arrayBuffer());
}

export async function fileSize(uri: string): Promise<number | null> {
  try {
    return (await readBlob(uri)).size;
  } catch {
    return null;
  }
}

const deleted = new Set<string>();

export function fileExists(uri: string): boolean {
  return !deleted.has(uri);
}

export async function deleteFile(uri: string): Promise<void> {
  if (!uri.startsWith("blob:")) return;
  deleted.add(uri);
  URL.revokeObjectURL(uri);
}

/** They go with the page. */
export async function deleteWorkFiles(): Promise<void> {}

export async function ownFile(uri: string): Promise<string> {
  return uri;
}
