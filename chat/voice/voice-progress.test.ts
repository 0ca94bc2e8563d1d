/*
 * Checks the conversions between time, touch and bars with ordinary values, values out of range
 * and empty totals.
 */
import { playedBarCount, progressFromTime, ratioFromTouch, timeFromRatio } from "./voice-progress";

test("places on the bars", () => {
  expect([progressFromTime(3, 6), progressFromTime(9, 6), progressFromTime(3, 0)]).toEqual([0.5, 1, 0]);
  expect([ratioFromTouch(50, 200), ratioFromTouch(-5, 200), ratioFromTouch(50, 0)]).toEqual([0.25, 0, 0]);
  expect([timeFromRatio(0.5, 10), timeFromRatio(2, 10), timeFromRatio(0.5, 0)]).toEqual([5, 10, 0]);
  // Half of three bars is 1.5, which rounds up to 2.
  expect([playedBarCount(40, 0.5), playedBarCount(0, 1), playedBarCount(3, 0.5)]).toEqual([20, 0, 2]);
});
