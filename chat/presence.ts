const ONLINE_FOR_MS = 300_000;

/** Whether someone was here within the last five minutes. */
export function isOnline(lastSeenAt: string | null | undefined, now = new Date()): boolean {
  return now.getTime() - Date.parse(lastSeenAt ?? "") <= ONLINE_FOR_MS;
}
