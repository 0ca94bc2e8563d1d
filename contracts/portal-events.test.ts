/*
 * Checks that a null field still makes a now-playing message, while a null message does not.
 */
import { isNowPlayingMessage } from "./portal-events";

test("a message tells what plays by having the field, not by its value", () => {
  expect(isNowPlayingMessage({ nowPlaying: null })).toBe(true);
  expect(isNowPlayingMessage({ track: 1 })).toBe(false);
  expect(isNowPlayingMessage(null)).toBe(false);
});
