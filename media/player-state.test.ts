/*
 * Exercises the pure functions behind the player without any native player. Two tables run the
 * reducer from one playing state: the first lists actions that change it, the second those that
 * must hand back the very same object. The remaining tests cover row marks, clock texts, the
 * bounds of places and ratios, counted listening and the age of stream addresses, mostly at the
 * exact edges where an answer flips.
 */
import type { MediaTrack } from "./media-api";
import {
  clampPosition,
  formatClock,
  INITIAL_PLAYER_STATE,
  isStreamUrlFresh,
  listenedBetween,
  playbackOf,
  playerReducer,
  positionFromRatio,
  progressRatio,
  skipBy,
  spokenClock,
  type NativePlaybackStatus,
  type PlayerAction,
  type PlayerState,
} from "./player-state";

/**
 * The ids run one ahead of the indexes: index 1 is the track "2".
 */
const queue: MediaTrack[] = ["1", "2", "3"].map((id) => ({
  id,
  title: id,
  artist: null,
  album: null,
  coverUrl: null,
  durationSeconds: 100,
}));

/**
 * The middle track at half its length, so that both neighbours exist and a place can move either
 * way.
 */
const playing: PlayerState = {
  queue,
  index: 1,
  status: "playing",
  positionSec: 50,
  durationSec: 100,
  error: null,
  resumeAfterCall: false,
};
const after = (part: Partial<PlayerState>, action: PlayerAction) =>
  playerReducer({ ...playing, ...part }, action);

/**
 * A loaded but silent snapshot with no length and no place; each case names just the fields that
 * matter to it.
 */
const native = (part: Partial<NativePlaybackStatus>): PlayerAction => ({
  type: "native",
  snapshot: {
    isLoaded: true,
    playing: false,
    isBuffering: false,
    currentTime: 0,
    duration: 0,
    didJustFinish: false,
    error: null,
    ...part,
  },
});

// Each row gives a name, the change to the playing state, the action and the fields expected.
// Index 7 is held to 2, the last of three tracks; 1.9 is floored to 1. Going back compares
// strictly: at 3 s it changes the track, at 3.1 s it returns to 0. A native duration of 0 is
// unknown and leaves 100 standing, so a reported place of 900 becomes 100. At the end the native
// length of 98 replaces 100 and is also the place.
test.each<[string, Partial<PlayerState>, PlayerAction, Partial<PlayerState>]>([
  ["an index beyond the queue", {}, { type: "load", queue, index: 7 }, { index: 2, status: "loading" }],
  ["a negative index", {}, { type: "load", queue, index: -2 }, { index: 0, positionSec: 0 }],
  ["a broken index", {}, { type: "load", queue, index: 1.9 }, { index: 1 }],
  ["back at 3 s", { positionSec: 3 }, { type: "previous" }, { index: 0, status: "loading" }],
  [
    "back after 3 s",
    { positionSec: 3.1 },
    { type: "previous" },
    { index: 1, positionSec: 0, status: "playing" },
  ],
  [
    "back on the first track",
    { index: 0, positionSec: 1 },
    { type: "previous" },
    { index: 0, positionSec: 0 },
  ],
  ["back after the end", { status: "ended" }, { type: "previous" }, { positionSec: 0, status: "paused" }],
  ["play after a pause", { status: "paused" }, { type: "play" }, { status: "buffering", positionSec: 50 }],
  ["play after the end", { status: "ended" }, { type: "play" }, { status: "loading", positionSec: 0 }],
  [
    "play after a failure",
    { status: "error", error: "Нет связи" },
    { type: "play" },
    { status: "loading", positionSec: 50, error: null },
  ],
  ["a seek too far", {}, { type: "seek", positionSec: 500 }, { positionSec: 100 }],
  ["a seek of unknown length", { durationSec: 0 }, { type: "seek", positionSec: 500 }, { positionSec: 500 }],
  [
    "a ringing phone",
    {},
    { type: "interrupt", reason: "ringtone" },
    { status: "paused", resumeAfterCall: true },
  ],
  [
    "a recording",
    {},
    { type: "interrupt", reason: "recording" },
    { status: "paused", resumeAfterCall: false },
  ],
  [
    "the end of a call, after a failure",
    { status: "error", resumeAfterCall: true },
    { type: "call-ended" },
    { status: "buffering", resumeAfterCall: false },
  ],
  ["no duration yet", {}, native({ playing: true, currentTime: 51 }), { durationSec: 100, positionSec: 51 }],
  ["a place past the end", {}, native({ playing: true, currentTime: 900 }), { positionSec: 100 }],
  ["a failure without a place", {}, native({ error: "Беда" }), { status: "error", positionSec: 50 }],
  ["a source about to start", { status: "loading" }, native({}), { status: "loading" }],
  ["a source at its place", { status: "loading" }, native({ currentTime: 12 }), { status: "paused" }],
  ["waiting", {}, native({ isBuffering: true, currentTime: 51 }), { status: "buffering" }],
  ["waiting while paused", { status: "paused" }, native({ isBuffering: true }), { status: "paused" }],
  ["the end", {}, native({ didJustFinish: true, duration: 98 }), { status: "ended", positionSec: 98 }],
  ["what follows the end", { status: "ended" }, native({ currentTime: 98 }), { status: "ended" }],
])("%s", (_, state, action, expected) => {
  // Only the listed fields are compared; a row says nothing of the others.
  expect(after(state, action)).toMatchObject(expected);
});

// The reducer refuses these in different spots: the empty queue before anything else, the idle
// cases ahead of the switch, the rest in their own branches.
test.each<[string, PlayerState, PlayerAction]>([
  ["an empty queue", playing, { type: "load", queue: [], index: 0 }],
  ["a late update after a stop", INITIAL_PLAYER_STATE, native({ playing: true })],
  ["a stop while idle", INITIAL_PLAYER_STATE, { type: "stop" }],
  ["next on the last track", { ...playing, index: 2 }, { type: "next" }],
  ["a pause after the end", { ...playing, status: "ended" }, { type: "pause" }],
  ["an interruption of a pause", { ...playing, status: "paused" }, { type: "interrupt", reason: "call" }],
  ["the end of a call that paused nothing", playing, { type: "call-ended" }],
  ["an update without a source", playing, native({ isLoaded: false })],
])("%s leaves the same object", (_, state, action) => {
  // Identity is the point here: toEqual would also accept a fresh copy with the same content.
  expect(playerReducer(state, action)).toBe(state);
});

test("rows tell their track from the others", () => {
  expect([playbackOf(playing, "2"), playbackOf(playing, "1")]).toEqual(["playing", "none"]);
  // A failed track keeps its mark, since any current track that isn't active counts as paused.
  expect(playbackOf({ ...playing, status: "error" }, "2")).toBe("paused");
});

// Fractions are cut, not rounded, so 59.9 stays 59; negative and broken input reads as 0. In 3605
// s there is one hour and 5 s over, and the zero minutes are still spoken because hours precede
// them.
test.each([
  [-5, "0:00", "0 с"],
  [NaN, "0:00", "0 с"],
  [59.9, "0:59", "59 с"],
  [65, "1:05", "1 мин 5 с"],
  [600, "10:00", "10 мин 0 с"],
  [3605, "1:00:05", "1 ч 0 мин 5 с"],
])("%p s is %s, spoken %s", (seconds, clock, spoken) => {
  expect([formatClock(seconds), spokenClock(seconds)]).toEqual([clock, spoken]);
});

test("places and ratios stay within the track, whatever is known of it", () => {
  // With a length of 0 there is no upper bound, so 120 passes through.
  expect([clampPosition(NaN, 100), clampPosition(120, 100), clampPosition(120, 0)]).toEqual([0, 100, 120]);
  // The sums are -5, 105 and 60; the first two are pulled back to the ends.
  expect([skipBy(5, -10, 100), skipBy(95, 10, 100), skipBy(50, 10, 100)]).toEqual([0, 100, 60]);
  // A ratio of 2 is held to 1, and without a length no ratio has a place but 0.
  expect([positionFromRatio(2, 100), positionFromRatio(0.5, 0)]).toEqual([100, 0]);
  expect([progressRatio(120, 100), progressRatio(25, 100), progressRatio(25, 0)]).toEqual([1, 0.25, 0]);
});

test("only steps of the clock are listening", () => {
  // Exactly 5 s is the longest step that still counts.
  expect(listenedBetween(10, 15, true)).toBe(5);
  const others = [
    listenedBetween(10, 15.01, true),
    listenedBetween(10, 9, true),
    listenedBetween(10, 11, false),
    listenedBetween(null, 11, true),
  ];
  // In order: a step just over the limit, a step backwards, a player that isn't playing, and no
  // earlier place to measure from.
  expect(others).toEqual([0, 0, 0, 0]);
});

test("an address counts as new until ten minutes before its end", () => {
  // Of 900 s the last 600 are margin, which leaves 300 s, or 300,000 ms, with the bound itself
  // excluded.
  expect(isStreamUrlFresh(0, 900, 299_999)).toBe(true);
  expect(isStreamUrlFresh(0, 900, 300_000)).toBe(false);
  // A lifetime no longer than the margin is stale from its first moment.
  expect(isStreamUrlFresh(0, 600, 0)).toBe(false);
});
