/*
 * Compares the hasher with Node's own SHA-256, for messages given whole and in pieces, and checks
 * that nothing works after the digest.
 */
import { createHash } from "node:crypto";

import { Sha256, bytesToHex } from "./sha256";

const message = (length: number) => Uint8Array.from({ length }, (_, index) => index * 37 + 5);
const expected = (bytes: Uint8Array) => createHash("sha256").update(bytes).digest("hex");

// The lengths lie on both sides of the borders: 55 bytes still leave room for the padding in their
// block, 56 don't, and 64 fill a block. 119 and 120 repeat the first border one block later.
test.each([0, 1, 55, 56, 63, 64, 65, 119, 120, 1000])("%i bytes at once", (length) => {
  expect(bytesToHex(new Sha256().update(message(length)).digest())).toBe(expected(message(length)));
});

test.each([[[1, 63, 64, 65]], [[64, 1, 1, 200]], [[10, 10, 0, 300]]])("in pieces of %j bytes", (pieces) => {
  const whole = message(pieces.reduce((sum, length) => sum + length, 0));
  const hasher = new Sha256();
  let position = 0;
  // The start is read before the second argument moves the position on.
  for (const length of pieces) hasher.update(whole.subarray(position, (position += length)));
  expect(bytesToHex(hasher.digest())).toBe(expected(whole));
});

test("a taken digest ends it", () => {
  const hasher = new Sha256();
  hasher.digest();
  expect(() => hasher.update(message(1))).toThrow("Sha256: update() после digest()");
  expect(() => hasher.digest()).toThrow("Sha256: digest() уже вызван");
});
