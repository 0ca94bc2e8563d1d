import * as Speech from "expo-speech";

import { listVoices, speak, stopSpeaking } from "./speech";

jest.mock("expo-intent-launcher", () => ({ startActivityAsync: jest.fn() }));
jest.mock("expo-speech", () => ({
  maxSpeechInputLength: 10,
  speak: jest.fn(),
  stop: jest.fn(async () => undefined),
  getAvailableVoicesAsync: jest.fn(async () => [{ language: "ru-RU" }]),
}));

test("the phone's speech is started before it is asked for anything, and speaks the language by its short name", async () => {
  const stopping = stopSpeaking();
  const voices = listVoices();
  await Promise.resolve();
  expect(Speech.stop).not.toHaveBeenCalled();
  expect(Speech.getAvailableVoicesAsync).not.toHaveBeenCalled();
  const [start] = jest.mocked(Speech.speak).mock.calls;
  expect(Speech.speak).toHaveBeenCalledTimes(1);
  start?.[1]?.onError?.(new Error("No engine"));
  await stopping;
  expect(Speech.stop).toHaveBeenCalledTimes(1);
  expect(await voices).toEqual([{ language: "ru-RU" }]);

  const onEnd = jest.fn();
  speak("Слишком длинная фраза", 1.3, onEnd);
  expect(Speech.speak).toHaveBeenLastCalledWith(
    "Слишком дл",
    expect.objectContaining({ language: "ru", rate: 1.3, onDone: onEnd, onStopped: onEnd, onError: onEnd }),
  );
});
