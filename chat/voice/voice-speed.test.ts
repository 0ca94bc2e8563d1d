import { formatVoiceSpeed, nextVoiceSpeed, parseVoiceSpeed } from "./voice-speed";

test("speeds", () => {
  expect([1, 1.5, 2, 7].map(nextVoiceSpeed)).toEqual([1.5, 2, 1, 1.5]);
  expect(["1.5", " 2 ", "1.25", "fast", " ", null].map(parseVoiceSpeed)).toEqual([1.5, 2, 1, 1, 1, 1]);
  expect(formatVoiceSpeed(1.5)).toBe("1.5×");
});
