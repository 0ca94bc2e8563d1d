/*
 * Checks the rules of the eye screen as plain functions, mostly by tables of input and expected
 * result: what is spoken again, which picture size is taken, how large a frame may be, what an
 * HTTP status means and when the camera is on. Time is passed in as a number, so no clock has to
 * be faked. Many rows stand on the two sides of a limit, so a limit changed in the rules changes
 * its rows here.
 */
import {
  EYE_FRAME_MAX_BYTES,
  eyeCameraOn,
  eyeFailure,
  eyeFrameDataUrl,
  eyeModeInfo,
  missingRussianVoice,
  nextRateIndex,
  phraseFontSize,
  pickEyeFrameSize,
  samePhrase,
  shouldSpeak,
} from "./eye-rules";

test.each([
  ["Автобус 45!", "автобус, 45", true],
  ["Ёлка.", "елка", true],
  ["автобус 45", "автобус 46", false],
])("%s and %s are one phrase: %s", (a, b, same) => {
  expect(samePhrase(a, b)).toBe(same);
});

/**
 * Each row is spread over these, so one that names no time is judged at 0, the very moment its
 * last phrase was spoken.
 */
const transport = { now: 0, repeatAfterMs: 20_000, asked: false };

// A warning waits for the smaller of the two times, min(20 000, 6 000), so it is held back at 5
// 999 and spoken at 6 000. Its leading space and capitals don't hide the word it is known by.
test.each([
  ["spaces, even when asked", { speech: "  ", last: null, asked: true }, false],
  ["the first phrase", { speech: "Автобус 45", last: null }, true],
  ["another one", { speech: "Автобус 46", last: { text: "Автобус 45", at: 0 } }, true],
  [
    "the same one too soon",
    { speech: "автобус 45", last: { text: "Автобус 45", at: 0 }, now: 19_999 },
    false,
  ],
  ["the same one in time", { speech: "автобус 45", last: { text: "Автобус 45", at: 0 }, now: 20_000 }, true],
  [
    "the same one when asked",
    { speech: "Автобус 45", last: { text: "Автобус 45", at: 0 }, asked: true },
    true,
  ],
  [
    "a warning too soon",
    { speech: " ОСТОРОЖНО, яма", last: { text: "Осторожно, яма", at: 0 }, now: 5_999 },
    false,
  ],
  [
    "a warning in time",
    { speech: " ОСТОРОЖНО, яма", last: { text: "Осторожно, яма", at: 0 }, now: 6_000 },
    true,
  ],
])("speaks %s", (_case, answer, spoken) => {
  expect(shouldSpeak({ ...transport, ...answer })).toBe(spoken);
});

// The picked size comes back exactly as it was listed, spaces and "×" included.
test.each([
  [["640x480", "4000x3000", "1920x1080", "1280x720"], "1280x720"],
  [["640x480", "800x600"], "800x600"],
  [["1920x1080", " 1280 × 960", "1280X720"], " 1280 × 960"],
  [["auto", "Photo", "1920x1080p"], null],
  [[], null],
])("of the picture sizes %j takes %s", (sizes, picked) => {
  expect(pickEyeFrameSize(sizes)).toBe(picked);
});

test("the largest frame passes, one character more doesn't", () => {
  // With a limit of 716 800 bytes this gives 955 734 characters, which count as floor(716 800.5)
  // bytes and pass; one more makes 716 801.
  const largest = "A".repeat(Math.floor(((EYE_FRAME_MAX_BYTES + 1) * 4 - 1) / 3));
  expect(eyeFrameDataUrl(largest)).toBe(`data:image/jpeg;base64,${largest}`);
  expect(eyeFrameDataUrl(`${largest}A`)).toBeNull();
});

// "rus" doesn't count as Russian, because after "ru" there must be a hyphen, an underscore or the
// end.
test.each([
  [[], false],
  [["en-US"], true],
  [["rus"], true],
  [["en-US", "ru_RU"], false],
  [["RU-ru"], false],
])("voices %j lack a Russian one: %s", (languages, missing) => {
  expect(missingRussianVoice(languages.map((language) => ({ language })))).toBe(missing);
});

test.each([
  [0, "offline"],
  [400, "bad-frame"],
  [401, "unavailable"],
  [413, "bad-frame"],
  [429, "busy"],
  [503, "unavailable"],
])("status %s is %s", (status, kind) => {
  expect(eyeFailure(status)).toBe(kind);
});

test("a pause turns off the camera of a live mode only", () => {
  const here = { focused: true, appActive: true, paused: true };
  expect(eyeCameraOn({ ...here, live: true })).toBe(false);
  expect(eyeCameraOn({ ...here, live: false })).toBe(true);
  expect(eyeCameraOn({ ...here, live: false, appActive: false })).toBe(false);
});

test.each([
  [60, 28],
  [61, 24],
  [140, 24],
  [141, 20],
])("a phrase of %i characters has the size %i", (length, fontSize) => {
  // The spaces around the letters must not count: 60 letters make a string of 62 and still get the
  // size 28.
  expect(phraseFontSize(` ${"а".repeat(length)} `).fontSize).toBe(fontSize);
});

test("tables have a first row for what isn't known, and go round", () => {
  expect(eyeModeInfo("underwater").mode).toBe("transport");
  expect([0, 1, 2].map(nextRateIndex)).toEqual([1, 2, 0]);
});
