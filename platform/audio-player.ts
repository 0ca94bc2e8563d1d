import { createAudioPlayer as createPhonePlayer } from "expo-audio";

export type AudioPlayerStatus = {
  /** True from the moment on at which the source could be played. */
  isLoaded: boolean;
  playing: boolean;
  /** In seconds; an unknown duration is 0. */
  currentTime: number;
  duration: number;
  didJustFinish: boolean;
  error: string | null;
};

export type AudioPlayer = {
  /** Loads another source, paused at its start. */
  replace(uri: string): void;
  play(): void;
  pause(): void;
  seekTo(seconds: number): Promise<void>;
  setPlaybackRate(rate: number): void;
  /** Frees the phone's player. Nothing may be called after it. */
  release(): void;
};

/** Reports at every change, and at each interval while it plays. */
export function createAudioPlayer(
  onStatus: (status: AudioPlayerStatus) => void,
  updateIntervalMs: number,
): AudioPlayer {
  const player = createPhonePlayer(null, { updateInterval: updateIntervalMs });
  let isLoaded = false;
  const subscription = player.addListener("playbackStatusUpdate", (status) => {
    // The phone takes this back whenever it buffers, as after each seek.
    isLoaded ||= status.isLoaded;
    onStatus({ ...status, isLoaded });
  });
  return {
    replace(uri) {
      player.pause();
      isLoaded = false;
      player.replace({ uri });
    },
    play: () => player.play(),
    pause: () => player.pause(),
    seekTo: (seconds) => player.seekTo(seconds),
    setPlaybackRate: (rate) => player.setPlaybackRate(rate),
    release() {
      subscription.remove();
      player.pause();
      player.remove();
      player.release();
    },
  };
}
