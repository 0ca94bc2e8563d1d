/*
 * Checks the countdown text, the tick and the description on two fixed statuses, one with 90
 * seconds left and one that is over.
 */
import type { BoostStatus } from "../records";
import { boostDescription, formatBoostLeft, tickBoost } from "./boost";

const RUNNING: BoostStatus = {
  active: true,
  secondsLeft: 90,
  expiresAt: "2026-05-01T12:00:00.000Z",
  durationMinutes: 30,
};
const OVER: BoostStatus = { active: false, secondsLeft: 0, expiresAt: null, durationMinutes: 30 };

test.each([
  [2400, "40:00"],
  [3600, "60:00"],
  [59.9, "0:59"],
  [-5, "0:00"],
])("%d seconds are %s", (seconds, text) => expect(formatBoostLeft(seconds)).toBe(text));

test("a boost runs out and stays so", () => {
  expect(tickBoost(RUNNING)).toEqual({ ...RUNNING, secondsLeft: 89 });
  expect(tickBoost(RUNNING, 90)).toEqual(OVER);
  // Overshooting by 3910 seconds ends in the same status as hitting zero exactly; nothing goes
  // negative.
  expect(tickBoost(RUNNING, 4000)).toEqual(OVER);
  // `toBe` asks for the very same object: an inactive status is handed back without a copy.
  expect(tickBoost(OVER)).toBe(OVER);
});

test("the words tell how long it lasts, or how long still", () => {
  expect(boostDescription(null)).toMatch(/^40 минут ваша анкета/);
  expect(boostDescription(OVER)).toMatch(/^30 минут ваша анкета/);
  expect(boostDescription(RUNNING)).toMatch(/ ещё 1:30\.$/);
});
