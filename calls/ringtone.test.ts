import { startRingtone } from "./ringtone";

import { onYield } from "@/shell/audio/audio-arbiter";

const mockPhone = { sounds: 0, vibrates: false, canPlay: true, ringer: "aloud" };
jest.mock("@/platform/calls-native", () => ({ readRinger: () => mockPhone.ringer }));
jest.mock("@/platform/looped-sound", () => ({
  playLoopedSound() {
    if (!mockPhone.canPlay) throw new Error("no player");
    mockPhone.sounds += 1;
    return () => void (mockPhone.sounds -= 1);
  },
}));
jest.mock("@/platform/haptics", () => ({
  vibrate: () => (mockPhone.vibrates = true),
  stopVibration: () => (mockPhone.vibrates = false),
}));

test("it silences the app's other sounds, rings until it is stopped, and stops once", () => {
  const music = jest.fn();
  onYield("media", music);
  const stop = startRingtone("incoming");
  expect(music).toHaveBeenCalledWith("ringtone");
  expect(mockPhone).toMatchObject({ sounds: 1, vibrates: true });
  stop();
  const stopNext = startRingtone("outgoing");
  stop();
  expect(mockPhone).toMatchObject({ sounds: 1, vibrates: false });
  stopNext();
  expect(mockPhone.sounds).toBe(0);
});

test("a phone that can't play it vibrates all the same", () => {
  jest.spyOn(console, "warn").mockImplementation();
  mockPhone.canPlay = false;
  const stop = startRingtone("incoming");
  expect(mockPhone.vibrates).toBe(true);
  stop();
  expect(mockPhone.vibrates).toBe(false);
});

test.each([
  ["vibrate", true],
  ["silent", false],
])("a phone that the member has set to %s makes no sound; vibrates: %p", (ringer, vibrates) => {
  Object.assign(mockPhone, { ringer, canPlay: true });
  const stop = startRingtone("incoming");
  expect(mockPhone).toMatchObject({ sounds: 0, vibrates });
  stop();
  const stopOutgoing = startRingtone("outgoing");
  expect(mockPhone.sounds).toBe(1);
  stopOutgoing();
});
