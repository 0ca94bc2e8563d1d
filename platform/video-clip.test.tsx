/*
 * Plays the phone's part for VideoClip: a single replaced player keeps the listener for
 * playingChange, and the tests call it when they choose. That separates the app's wish to pause
 * from the phone's word of it.
 */
import { act, render } from "@testing-library/react-native";

import { VideoClip } from "./video-clip";

type Change = { isPlaying: boolean };
const mockPhone = {
  status: "readyToPlay",
  playing: false,
  muted: false,
  play: () => undefined,
  pause: () => undefined,
  tell: (_change: Change): void => undefined,
  addListener(event: string, listener: (change: Change) => void) {
    if (event === "playingChange") mockPhone.tell = listener;
    return { remove: () => undefined };
  },
};
jest.mock("expo-video", () => ({ useVideoPlayer: () => mockPhone, VideoView: () => null }));

function show() {
  const told: string[] = [];
  const clip = (playing: boolean, muted = false) => (
    <VideoClip uri="clip" playing={playing} muted={muted} onEvent={({ type }) => told.push(type)} />
  );
  const { rerender } = render(clip(true));
  const tell = (isPlaying: boolean) =>
    act(() => {
      // The player's state changes before the listener hears of it, because the component reads
      // player.playing when it is next paused.
      mockPhone.playing = isPlaying;
      mockPhone.tell({ isPlaying });
    });
  tell(true);
  return { told, tell, set: (playing: boolean, muted?: boolean) => rerender(clip(playing, muted)) };
}

test("a short hold, of which the phone tells late, is no interruption; another app's sound is", () => {
  const { told, tell, set } = show();
  set(false);
  set(true);
  // This late word belongs to set(false), though the clip is wanted again. It uses up the noted
  // pause, so the next tell(false) counts as an interruption.
  tell(false);
  tell(true);
  expect(told).toEqual(["playing", "playing"]);
  tell(false);
  expect(told).toEqual(["playing", "playing", "interrupted"]);
});

test("falls silent for a call that begins meanwhile", () => {
  const { set } = show();
  expect(mockPhone.muted).toBe(false);
  set(true, true);
  expect(mockPhone.muted).toBe(true);
});
