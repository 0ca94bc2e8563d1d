/*
 * Checks the decoder against known texts, all 256 byte values as Buffer encodes them, and texts
 * that it must refuse.
 */
import { decodeBase64ToBytes } from "./base64-bytes";

const everyByte = Buffer.from(Array.from({ length: 256 }, (_, value) => value));

// In the last row "+/" carries 12 bits: the byte 0xfb and four bits that are dropped.
test.each([
  ["", ""],
  ["QQ==", "A"],
  ["QUI=", "AB"],
  ["QU\r\nJD\n", "ABC"],
  ["QUJD+/", "ABC\u00fb"],
])("%j", (text, decoded) => {
  expect(Buffer.from(decodeBase64ToBytes(text)).toString("latin1")).toBe(decoded);
});

test("every byte comes back", () => {
  expect(Buffer.from(decodeBase64ToBytes(everyByte.toString("base64")))).toEqual(everyByte);
});

test.each([
  ["QQ Q", 'символ base64 " "'],
  ["Q-Q_", 'символ base64 "-"'],
  ["QQ=A", 'символ base64 символ после "="'],
])("%j is refused", (text, message) => {
  expect(() => decodeBase64ToBytes(text)).toThrow(message);
});
