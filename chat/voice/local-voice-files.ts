import { deleteFile, fileExists, fileSize } from "@/platform/files";

/** The member's own recordings that are still on the phone, by the address they were uploaded to. */
export type LocalVoiceFile = { key: string; localUri: string; sizeBytes: number; createdAt: number };

export type VoiceCachePolicy = { maxEntries: number; maxTotalBytes: number; maxAgeMs: number };

export const VOICE_CACHE_POLICY: VoiceCachePolicy = {
  maxEntries: 40,
  maxTotalBytes: 40 * 1024 * 1024,
  maxAgeMs: 24 * 60 * 60 * 1000,
};

const files = new Map<string, LocalVoiceFile>();

/** The address without query and fragment, which may differ from reply to reply. */
export function canonicalVoiceUrlKey(url: string | null | undefined): string | null {
  return url?.split("?")[0]?.split("#")[0] || null;
}

/** The keys to give up, oldest first. */
export function planVoiceCacheEviction(
  entries: readonly LocalVoiceFile[],
  { maxEntries, maxTotalBytes, maxAgeMs }: VoiceCachePolicy,
  now: number,
): string[] {
  const oldestFirst = [...entries].sort((one, other) => one.createdAt - other.createdAt);
  let count = oldestFirst.length;
  let bytes = oldestFirst.reduce((sum, { sizeBytes }) => sum + sizeBytes, 0);
  const evicted: string[] = [];
  for (const { key, sizeBytes, createdAt } of oldestFirst) {
    if (now - createdAt <= maxAgeMs && count <= maxEntries && bytes <= maxTotalBytes) break;
    evicted.push(key);
    count -= 1;
    bytes -= sizeBytes;
  }
  return evicted;
}

/** Returns the entries that had to make room; their files are the caller's to delete. */
export function registerLocalVoiceFile(
  url: string,
  localUri: string,
  sizeBytes: number,
  createdAt = Date.now(),
): LocalVoiceFile[] {
  const key = canonicalVoiceUrlKey(url);
  if (!key) return [];
  files.set(key, { key, localUri, sizeBytes, createdAt });
  return planVoiceCacheEviction([...files.values()], VOICE_CACHE_POLICY, createdAt).flatMap((evicted) => {
    const file = files.get(evicted);
    files.delete(evicted);
    return file ?? [];
  });
}

export function getLocalVoiceFile(url: string | null | undefined): string | null {
  const key = canonicalVoiceUrlKey(url);
  return (key && files.get(key)?.localUri) || null;
}

export function forgetLocalVoiceFile(url: string): void {
  const key = canonicalVoiceUrlKey(url);
  if (key) files.delete(key);
}

/** Keeps an uploaded recording at hand, so that its sender needn't download it. */
export async function registerAndSweepLocalVoiceFile(url: string, localUri: string): Promise<void> {
  if (!fileExists(localUri)) return;
  const evicted = registerLocalVoiceFile(url, localUri, (await fileSize(localUri)) ?? 0);
  await Promise.allSettled(evicted.map((file) => deleteFile(file.localUri)));
}
