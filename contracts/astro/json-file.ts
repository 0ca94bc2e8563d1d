// What the portal's JSON files have in common: members keep them and exchange them with other programs, so they
// are read with distrust. The messages are shown to the member as they are.

export interface JsonFileRules {
  maxBytes: number;
  tooLarge: string;
  notJson: string;
  /** For a file that is JSON, but not one of these. */
  invalid: string;
}

export function parseJsonFile(text: string, rules: JsonFileRules): unknown {
  if (!fitsInUtf8(text, rules.maxBytes)) throw new Error(rules.tooLarge);
  try {
    return JSON.parse(text);
  } catch (error) {
    // The phone's engine gives up on deep nesting, which no file of ours has; the text itself may be sound JSON.
    throw new Error(error instanceof RangeError ? rules.invalid : rules.notJson);
  }
}

export function compactJson(value: unknown, rules: JsonFileRules): string {
  try {
    return JSON.stringify(value);
  } catch {
    // It holds itself, or is too deep to be written.
    throw new Error(rules.invalid);
  }
}

export function fileJson(value: unknown, rules: JsonFileRules): string {
  const text = JSON.stringify(value, null, 2);
  if (!fitsInUtf8(text, rules.maxBytes)) throw new Error(rules.tooLarge);
  return text;
}

/** Looks no further than the limit: a text of any length is answered at once. */
function fitsInUtf8(text: string, maxBytes: number): boolean {
  if (text.length > maxBytes) return false;
  let bytes = 0;
  for (const character of text) {
    const point = character.codePointAt(0) ?? 0;
    bytes += point < 0x80 ? 1 : point < 0x800 ? 2 : point < 0x10000 ? 3 : 4;
  }
  return bytes <= maxBytes;
}

// Checks of single values

export type JsonObject = Readonly<Record<string, unknown>>;

export function isJsonObject(value: unknown): value is JsonObject {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

export function isTextUpTo(max: number, value: unknown): value is string {
  return typeof value === "string" && value.length <= max;
}

export function isFilledTextUpTo(max: number, value: unknown): value is string {
  return isTextUpTo(max, value) && value.trim() !== "";
}

export function isNumberWithin(min: number, max: number, value: unknown): value is number {
  return typeof value === "number" && value >= min && value <= max;
}
