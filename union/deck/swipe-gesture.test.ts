/*
 * Checks the pure rules of a dragged card: what a release decides, where the card flies, how far
 * it tilts and how strongly its stamp shows.
 */
import { exitOffset, stampOpacity, swipeDirection, tiltDegrees } from "./swipe-gesture";

// Both limits are strict, so exactly 110 or 520 decides nothing. Up is tested before right and
// right before left, which settles the rows where two directions qualify.
it.each([
  ["at the threshold to the right", { x: 110, y: 0 }, { x: 520, y: 0 }, null],
  ["at the threshold to the left", { x: -110, y: 0 }, { x: -520, y: 0 }, null],
  ["at the threshold upwards", { x: 0, y: -110 }, { x: 0, y: -520 }, null],
  ["far down", { x: 0, y: 300 }, { x: 0, y: 2000 }, null],
  ["up and to the right, both far enough", { x: 200, y: -111 }, { x: 900, y: 0 }, "up"],
  ["pulled to the left and thrown to the right", { x: -150, y: 0 }, { x: 521, y: 0 }, "right"],
  ["slowly past the threshold", { x: -111, y: 50 }, { x: 0, y: 0 }, "left"],
  ["a short flick", { x: -30, y: 0 }, { x: -600, y: 0 }, "left"],
] as const)("a card let go %s", (_, offset, velocity, direction) => {
  expect(swipeDirection(offset, velocity)).toBe(direction);
});

it("flies beyond the edge of its stage", () => {
  // The way out is 1.2 times the height, 700 * 1.2 = 840, or 1.4 times the width, 400 * 1.4 = 560.
  expect(exitOffset("up", 400, 700)).toEqual({ x: 0, y: -840 });
  expect(exitOffset("right", 400, 700)).toEqual({ x: 560, y: 40 });
  expect(exitOffset("left", 400, 700)).toEqual({ x: -560, y: 40 });
});

it("tilts and shows its stamp with the way, up to a limit", () => {
  // Half of the 200 units for a full tilt gives half of 14 degrees; beyond 200 it stays at 14.
  expect([-500, -100, 0, 200, 300].map(tiltDegrees)).toEqual([-14, -7, 0, 14, 14]);
  // The stamp starts at 40 and is full at 140, so 90 gives 0.5.
  expect([-90, 40, 90, 140, 400].map(stampOpacity)).toEqual([0, 0, 0.5, 1, 1]);
});
