const EXACT_UTC_TIME = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d{3})?Z$/;

/**
 * The instant of a text like "2024-02-29T23:59:59Z" or "2024-02-29T23:59:59.123Z", null for everything else.
 * Engines turn the 30th of February into a day of March, so the instant is written back and compared.
 */
export function exactUtcTime(value: unknown): number | null {
  if (typeof value !== "string" || !EXACT_UTC_TIME.test(value)) return null;
  const instant = Date.parse(value);
  if (Number.isNaN(instant)) return null;
  const withMilliseconds = value.includes(".") ? value : value.replace("Z", ".000Z");
  return new Date(instant).toISOString() === withMilliseconds ? instant : null;
}
