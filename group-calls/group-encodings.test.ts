/*
 * Checks how the bitrate, frame rate and size of an outgoing picture shrink as a call grows, and
 * when an encoding counts as changed.
 */
import { encodingChanged, groupScreenEncoding, groupVideoEncoding } from "./group-encodings";

test.each([
  // head count, camera on Wi-Fi, camera on mobile data, screen on Wi-Fi, screen before the first report
  [2, [1_200_000, 30, 1], [600_000, 24, 2], [1_200_000, 15, 1], [600_000, 15, 1]],
  [3, [600_000, 24, 1.5], [300_000, 24, 3], [600_000, 10, 1], [300_000, 10, 1]],
  [4, [400_000, 20, 2], [200_000, 20, 4], [400_000, 8, 1], [200_000, 8, 1]],
])("with %d in the call", (heads, ...expected) => {
  const encodings = [
    groupVideoEncoding("wifi", heads),
    groupVideoEncoding("cellular", heads),
    groupScreenEncoding("ethernet", heads),
    groupScreenEncoding(null, heads),
  ];
  // Object.values keeps the order of the keys: bitrate, frame rate, scale. For three on mobile
  // data that is 600_000 / 2, 24 frames and 2 * 1.5 = 3.
  expect(encodings.map(Object.values)).toEqual(expected);
});

// 2.7 and -1 lie below 3 and NaN isn't finite, so these get the full share; 10 gets the smallest.
test.each([
  [10, 4],
  [2.7, 2],
  [-1, 0],
  [NaN, 0],
])("a head count of %d counts as %d", (odd, plain) => {
  expect(groupVideoEncoding("wifi", odd)).toEqual(groupVideoEncoding("wifi", plain));
});

test("only a difference is worth telling the connections", () => {
  const encoding = groupVideoEncoding("wifi", 2);
  expect(encodingChanged(encoding, { ...encoding })).toBe(false);
  expect(encodingChanged(null, encoding)).toBe(true);
  expect(encodingChanged(encoding, { ...encoding, scaleResolutionDownBy: 2 })).toBe(true);
});
