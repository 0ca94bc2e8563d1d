/**
 * Turns a build's timestamp into a Russian date in the device's time zone, and a part of a total
 * into a whole percent.
 */
export function formatBuildDate(builtAt: string): string {
  return new Date(builtAt).toLocaleDateString("ru-RU", { day: "numeric", month: "long", year: "numeric" });
}

/** 0 while either is unknown. */
export function percentOf(part: number, total: number): number {
  // Rounded down, so 1 of 3 gives 33 and 100 waits until the part reaches the total; 11 of 10 is
  // held at 100.
  const isKnown = Number.isFinite(part) && Number.isFinite(total) && part > 0 && total > 0;
  return isKnown ? Math.min(100, Math.floor((part / total) * 100)) : 0;
}
