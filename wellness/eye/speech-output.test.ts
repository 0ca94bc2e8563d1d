/*
 * Checks how phrases displace one another and how long each is waited for, with the platform's
 * voice mocked and the clock faked. The mocked voice never reports an end, so a wait ends by its
 * time limit, by the next phrase, by hush or by an error.
 */
import { hush, say, speechLimitMs } from "./speech-output";

import { speak, stopSpeaking } from "@/platform/speech";
import { onYield } from "@/shell/audio/audio-arbiter";

jest.mock("@/platform/speech", () => ({ speak: jest.fn(), stopSpeaking: jest.fn(async () => undefined) }));

const spoken = () => jest.mocked(speak).mock.calls.map(([text]) => text);
/**
 * Even 0 ms matters: it lets pending promises run, and a phrase begins only after the promise of
 * stopSpeaking has settled.
 */
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  jest.useFakeTimers();
  jest.mocked(speak).mockReset();
});
afterEach(() => jest.useRealTimers());

// Ten characters would get 1 300 ms, so the shortest limit holds; 100 / 1.3 × 130 gives 10 000,
// compared loosely because of the division.
test.each([
  [10, 1, 3_000],
  [100, 1, 13_000],
  [100, 1.3, 10_000],
])("%i characters at the rate %d are waited for %i ms", (length, rate, limit) => {
  expect(speechLimitMs("а".repeat(length), rate)).toBeCloseTo(limit);
});

test("a phrase that was overtaken or silenced before its first word is never spoken, and its wait ends", async () => {
  const first = say("Первая", 1);
  const second = say("Вторая", 1);
  await first;
  await pass(0);
  expect(spoken()).toEqual(["Вторая"]);
  const third = say("Третья", 1);
  hush();
  await Promise.all([second, third]);
  await pass(0);
  expect(spoken()).toEqual(["Вторая"]);
});

test("music that was started meanwhile gives way to the next phrase", async () => {
  const music = jest.fn();
  const remove = onYield("media", music);
  for (const phrase of ["Автобус 45", "Автобус 46"]) {
    void say(phrase, 1);
    await pass(0);
  }
  expect(music).toHaveBeenCalledTimes(2);
  remove();
});

test("a voice that tells nothing, fails, or can't be stopped holds up nobody", async () => {
  const ended = jest.fn();
  void say("Тишина", 1).then(ended);
  await pass(2_999);
  expect(ended).not.toHaveBeenCalled();
  await pass(1);
  expect(ended).toHaveBeenCalled();
  jest.mocked(stopSpeaking).mockRejectedValueOnce(new Error("No voice"));
  jest.mocked(speak).mockImplementationOnce(() => {
    throw new Error("No voice");
  });
  // The clock stands still here, so this await returns only because the thrown error itself ends
  // the wait.
  await say("Ошибка", 1);
  expect(spoken()).toEqual(["Тишина", "Ошибка"]);
});
