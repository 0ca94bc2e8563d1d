/*
 * Checks how a declared type and a file name settle on one audio type, and that the predicates
 * convert nothing.
 */
import { isMusicSeekStep, isMusicTrackSort, isMusicTranscodeMime, normalizeMusicMime } from "./music";

// The point in ".mp3" is at index 0, so the name counts as having no extension. "video/mp4" does
// say something, so the extension of song.mp3 isn't consulted.
test.each([
  ["Audio/MP3; codecs=mp3", undefined, "audio/mpeg"],
  ["audio/x-m4a", "song.mp3", "audio/mp4"],
  [undefined, "song.FLAC", "audio/flac"],
  ["", "a.b.mp3 ", "audio/mpeg"],
  ["application/octet-stream", "song.opus", "audio/ogg"],
  ["application/octet-stream", ".mp3", "application/octet-stream"],
  ["application/octet-stream", "song.constructor", "application/octet-stream"],
  ["video/mp4", "song.mp3", "video/mp4"],
  ["AUDIO/AAC", undefined, "audio/aac"],
  [null, null, ""],
])("the type %j of the file %j is %j", (type, fileName, mime) => {
  expect(normalizeMusicMime(type, fileName)).toBe(mime);
});

test("the predicates want the exact value", () => {
  expect(isMusicTranscodeMime("audio/flac")).toBe(true);
  expect(isMusicTranscodeMime("audio/x-flac")).toBe(false);
  expect([15, "15", 20].map(isMusicSeekStep)).toEqual([true, false, false]);
  expect(["title", "Title", null].map(isMusicTrackSort)).toEqual([true, false, false]);
});
