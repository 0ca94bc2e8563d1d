/*
 * Pins which builds get a label and which leave it empty, with the clock passed in.
 */
import { buildStampLabel } from "./build-stamp";

const HOUR_MS = 3_600_000;
/**
 * Made from local parts, so 07.03 09:05 comes out in whichever time zone the test runs.
 */
const builtAt = new Date(2025, 2, 7, 9, 5).toISOString();
const built = Date.parse(builtAt);

test.each([
  [{ builtAt, commit: "a1b2c3d" }, built, "сборка 07.03 09:05 · a1b2c3d"],
  [{ builtAt, commit: null }, built - 23 * HOUR_MS, "сборка 07.03 09:05"],
  [{ builtAt, commit: null }, built - 25 * HOUR_MS, ""],
  [{ builtAt: "вчера", commit: "a1b2c3d" }, built, ""],
  [{ builtAt: null, commit: "a1b2c3d" }, built, ""],
])("%j at %d reads %p", (stamp, now, label) => {
  expect(buildStampLabel(stamp, now)).toBe(label);
});
