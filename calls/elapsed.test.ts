/*
 * Pins the call's clock: part seconds are cut off, hours show only once reached, and a negative
 * span reads as zero.
 */
import { elapsedSeconds, formatElapsed } from "./elapsed";

const START = 1_700_000_000_000;

test.each([
  [0, "0:00"],
  [59_999, "0:59"],
  [65_000, "1:05"],
  [3_599_900, "59:59"],
  [3_605_000, "1:00:05"],
  [-5_000, "0:00"],
])("%i ms into the call the clock reads %s", (ms, text) => {
  expect(formatElapsed(elapsedSeconds(START, START + ms))).toBe(text);
});

test("a call that has not begun counts nothing", () => {
  expect(elapsedSeconds(null, START)).toBe(0);
});
