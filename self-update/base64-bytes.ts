/**
 * Turns base64 text into bytes: each character adds six bits, and a byte is written as soon as
 * eight are waiting.
 */
const ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
const VALUES = new Map(Array.from(ALPHABET, (character, value) => [character, value]));

const refuse = (what: string) => new Error(`decodeBase64ToBytes: недопустимый символ base64 ${what}`);

/** Line breaks don't count; bits left over at the end are dropped. */
export function decodeBase64ToBytes(text: string): Uint8Array {
  // An upper bound: line breaks and "=" take up room here but give no bytes, so the end of the
  // array may stay unused.
  const bytes = new Uint8Array(Math.floor((text.length * 3) / 4));
  let count = 0;
  let bits = 0;
  let waiting = 0;
  let padded = false;
  for (const character of text) {
    if (character === "\n" || character === "\r") continue;
    if (character === "=") {
      padded = true;
      continue;
    }
    const value = VALUES.get(character);
    if (value === undefined) throw refuse(`"${character}"`);
    if (padded) throw refuse('символ после "="');
    // Twelve bits are enough, as at most six wait when the next six come.
    bits = ((bits << 6) | value) & 0xfff;
    waiting += 6;
    if (waiting >= 8) {
      waiting -= 8;
      // The array keeps the low eight bits, which cuts off those already written. "QQ" gives 1040,
      // and 1040 >> 4 is 65, the letter A.
      bytes[count++] = bits >> waiting;
    }
  }
  return bytes.subarray(0, count);
}
