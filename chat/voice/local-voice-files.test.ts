import {
  canonicalVoiceUrlKey,
  planVoiceCacheEviction,
  VOICE_CACHE_POLICY,
  type LocalVoiceFile,
} from "./local-voice-files";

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
