import { messageAt } from "../fake-records";
import {
  canonicalVoiceUrlKey,
  planVoiceCacheEviction,
  VOICE_CACHE_POLICY,
  type LocalVoiceFile,
} from "./local-voice-files";
import { markVoiceFinished, messagesKeptForVoice, pickNextUnheardVoiceId } from "./voice-playback";
import { playedBarCount, progressFromTime, ratioFromTouch, timeFromRatio } from "./voice-progress";
import { formatVoiceSpeed, nextVoiceSpeed, parseVoiceSpeed } from "./voice-speed";

test.each([
  ["https://a/b.m4a?x=1#y", "https://a/b.m4a"],
  ["https://a/b.m4a#y?x", "https://a/b.m4a"],
  ["?x", null],
  ["", null],
  [null, null],
])("the key of %s", (url, key) => expect(canonicalVoiceUrlKey(url)).toBe(key));

const MB = 1024 * 1024;
const DAY = VOICE_CACHE_POLICY.maxAgeMs;
const files = (count: number, sizeBytes: number): LocalVoiceFile[] =>
  Array.from({ length: count }, (_, index) => ({
    key: `${index}`,
    localUri: "",
    sizeBytes,
    createdAt: index,
  }));

test.each<[string, LocalVoiceFile[], number, string[]]>([
  ["forty small files of a day fit", files(40, MB), DAY, []],
  ["a millisecond more is too old", files(40, MB), DAY + 1, ["0"]],
  ["the oldest of 41 goes", files(41, 0).reverse(), 40, ["0"]],
  ["as many go as the size asks for", files(5, 12 * MB), 5, ["0", "1"]],
  ["a single file can be too large", files(1, 41 * MB), 0, ["0"]],
])("%s", (_, entries, now, evicted) => {
  expect(planVoiceCacheEviction(entries, VOICE_CACHE_POLICY, now)).toEqual(evicted);
});

test("the next voice is the earliest unheard one after the finished", () => {
  const entries = [
    { id: "later", order: 9 },
    { id: "done", order: 5 },
    { id: "same time", order: 5 },
    { id: "heard", order: 5.001 },
    { id: "next", order: 6 },
    { id: "before", order: 1 },
  ];
  const next = (id: string, heard: string[]) => pickNextUnheardVoiceId(entries, id, new Set(heard));
  expect(next("done", ["done", "heard"])).toBe("next");
  expect(next("later", ["later"])).toBeNull();
  expect(next("unknown", [])).toBeNull();
});

test("speeds", () => {
  expect([1, 1.5, 2, 7].map(nextVoiceSpeed)).toEqual([1.5, 2, 1, 1.5]);
  expect(["1.5", " 2 ", "1.25", "fast", " ", null].map(parseVoiceSpeed)).toEqual([1.5, 2, 1, 1, 1, 1]);
  expect(formatVoiceSpeed(1.5)).toBe("1.5×");
});

test("places on the bars", () => {
  expect([progressFromTime(3, 6), progressFromTime(9, 6), progressFromTime(3, 0)]).toEqual([0.5, 1, 0]);
  expect([ratioFromTouch(50, 200), ratioFromTouch(-5, 200), ratioFromTouch(50, 0)]).toEqual([0.25, 0, 0]);
  expect([timeFromRatio(0.5, 10), timeFromRatio(2, 10), timeFromRatio(0.5, 0)]).toEqual([5, 10, 0]);
  expect([playedBarCount(40, 0.5), playedBarCount(0, 1), playedBarCount(3, 0.5)]).toEqual([20, 0, 2]);
});

test("the rows of the voice that plays and of the next unheard one stay", () => {
  const voices = [1, 3, 5, 7].map((minute) =>
    messageAt(minute, { attachments: [{ id: `v${minute}`, kind: "voice", url: "u", previewUrl: null }] }),
  );
  const messages = [messageAt(0), ...voices.flatMap((voice, index) => [voice, messageAt(10 + index)])];
  markVoiceFinished("v3");
  expect(messagesKeptForVoice(messages, "v1")).toEqual(["m1", "m5"]);
  expect(messagesKeptForVoice(messages, "v7")).toEqual(["m7"]);
  expect(messagesKeptForVoice(messages, "elsewhere")).toEqual([]);
});
