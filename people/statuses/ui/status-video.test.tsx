import { act, fireEvent, render, screen } from "@testing-library/react-native";

import { CLIP } from "../fake-statuses";
import { StatusVideo } from "./status-video";

import type { VideoClipEvent, VideoClipProps } from "@/platform/video-clip";
import { announceAudioStart, onYield } from "@/shell/audio/audio-arbiter";

const mockClip: { props?: VideoClipProps } = {};
jest.mock("@/platform/app-state");
jest.mock("@/platform/video-clip", () => ({
  VideoClip: (props: VideoClipProps) => {
    mockClip.props = props;
    return null;
  },
}));

function show() {
  const [onProgress, onEnded] = [jest.fn(), jest.fn()];
  const video = (paused: boolean) => (
    <StatusVideo media={CLIP} label="Море" paused={paused} onProgress={onProgress} onEnded={onEnded} />
  );
  const { rerender } = render(video(false));
  return {
    onProgress,
    onEnded,
    pause: (paused: boolean) => rerender(video(paused)),
    tell: (event: VideoClipEvent) => act(() => mockClip.props?.onEvent(event)),
    plays: () => mockClip.props?.playing,
  };
}

test("music gives way to a clip, and a clip to what starts after it until the member goes on", () => {
  const music = jest.fn();
  const removeMusic = onYield("media", music);
  const { plays } = show();
  expect(music).toHaveBeenCalledWith("voice");
  act(() => announceAudioStart("media"));
  expect(plays()).toBe(false);
  fireEvent.press(screen.getByRole("button", { name: "Продолжить видео" }));
  expect(plays()).toBe(true);
  expect(music).toHaveBeenCalledTimes(2);
  removeMusic();
});

test("a clip that another app has silenced goes on when the member is back", () => {
  const { tell, plays } = show();
  const { changeAppPhase } = jest.requireMock("@/platform/app-state");
  act(() => void changeAppPhase("background"));
  tell({ type: "interrupted" });
  expect(plays()).toBe(false);
  act(() => void changeAppPhase("active"));
  expect(plays()).toBe(true);
});

test.each(["ended", "failed"] as const)("one that has %s leads on, but not while it is held", (type) => {
  const { pause, tell, onEnded, onProgress } = show();
  tell({ type: "time", at: 1, duration: 0 });
  tell({ type: "time", at: 1, duration: 4 });
  expect(onProgress.mock.calls).toEqual([[0.25]]);
  pause(true);
  tell({ type });
  expect(onEnded).not.toHaveBeenCalled();
  pause(false);
  expect(onEnded).toHaveBeenCalledTimes(1);
});
