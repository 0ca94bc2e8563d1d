/*
 * Pins the rounding and the limits of `percentOf`, and the Russian long form of a date.
 */
import { formatBuildDate, percentOf } from "./update-wording";

test.each([
  [5, 0, 0],
  [5, -1, 0],
  [0, 10, 0],
  [NaN, 10, 0],
  [11, 10, 100],
  [1, 3, 33],
])("%p of %p are %p percent", (part, total, percent) => {
  expect(percentOf(part, total)).toBe(percent);
});

// Noon in UTC is 2 March in nearly every time zone, so the machine's own rarely matters.
test("a build has a long date", () => {
  expect(formatBuildDate("2026-03-02T12:00:00Z")).toBe("2 марта 2026 г.");
});
