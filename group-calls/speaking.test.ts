import {
  EMPTY_SPEAKING_STATE,
  localAudioLevel,
  nextSpeakingState,
  remoteAudioLevel,
  speakingIds,
} from "./speaking";

/** Who speaks after each sample of `levels`, 400 ms apart. */
function listen(levels: readonly number[], muted?: ReadonlySet<string>): boolean[] {
  let state = EMPTY_SPEAKING_STATE;
  return levels.map((anna, index) => {
    state = nextSpeakingState(state, { anna }, 10_000 + index * 400, muted);
    return speakingIds(state).length > 0;
  });
}

test.each([
  ["a murmur starts nothing", [0.05, 0.03], [false, false]],
  ["a pause for breath ends nothing, a longer one does", [0.06, 0.02, 0, 0], [true, true, false, false]],
  ["who speaks may go on softly", [0.06, 0.03, 0.03, 0, 0], [true, true, true, true, false]],
  ["a murmur before counts for nothing", [0.03, 0.04, 0.051], [false, false, true]],
])("%s", (_name, levels, speaking) => expect(listen(levels)).toEqual(speaking));

test("a muted member never speaks, and has to start anew afterwards", () => {
  expect(listen([0.5, 0.5], new Set(["anna"]))).toEqual([false, false]);
  const loud = nextSpeakingState(EMPTY_SPEAKING_STATE, { anna: 1 }, 1000);
  const muted = nextSpeakingState(loud, { anna: 1 }, 1100, new Set(["anna"]));
  expect(speakingIds(nextSpeakingState(muted, { anna: 0.04 }, 1200))).toEqual([]);
});

test("who is no longer heard falls silent, and the order stays", () => {
  const all = nextSpeakingState(EMPTY_SPEAKING_STATE, { boris: 1, anna: 1, Vera: 1 }, 1000);
  expect(speakingIds(all)).toEqual(["Vera", "anna", "boris"]);
  expect(speakingIds(nextSpeakingState(all, { boris: 1 }, 1700))).toEqual(["boris"]);
});

test("levels come from the sound's own entries", () => {
  const entries = [
    { type: "inbound-rtp", kind: "audio", audioLevel: 0.2 },
    { type: "inbound-rtp", kind: "audio" },
    { type: "inbound-rtp", kind: "video", audioLevel: 0.9 },
    { type: "media-source", kind: "audio", audioLevel: 0.4 },
  ];
  expect([remoteAudioLevel(entries), localAudioLevel(entries)]).toEqual([0.2, 0.4]);
  expect([remoteAudioLevel([]), localAudioLevel([])]).toEqual([0, 0]);
});
