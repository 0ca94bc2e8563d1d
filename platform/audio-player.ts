import { createAudioPlayer as createPhonePlayer, type AudioStatus } from "expo-audio";

import { keepPhoneAwake, subscribeToHeadphonesGone } from "./calls-native";

export type AudioPlayerStatus = {
  /** True from the moment on at which the source could be played. */
  isLoaded: boolean;
  playing: boolean;
  /** Waits for data. The phone then tells as `playing` what it was doing before. */
  isBuffering: boolean;
  /** In seconds; an unknown duration is 0. */
  currentTime: number;
  duration: number;
  didJustFinish: boolean;
  error: string | null;
};

export type NowPlaying = { title: string; artist?: string; albumTitle?: string; artworkUrl?: string };

export type AudioPlayer = {
  /** Loads another source, paused at its start. */
  replace(uri: string): void;
  play(): void;
  pause(): void;
  seekTo(seconds: number): Promise<void>;
  setPlaybackRate(rate: number): void;
  /** As it is now, where a report may have been under way for a moment. */
  getStatus(): AudioPlayerStatus;
  /**
   * Shows the piece on the lock screen and among the notifications, with buttons that work on the player directly.
   * Null takes it away.
   */
  showNowPlaying(piece: NowPlaying | null): void;
  /** Frees the phone's player. Nothing may be called after it. */
  release(): void;
};

const LOCK_SCREEN_OPTIONS = { showSeekBackward: true, showSeekForward: true, isLiveStream: false };
/** Leads nowhere. Without an address the phone would leave the last piece's picture beside the new title. */
const NO_ARTWORK = "file:///none";

/** With the phone in the pocket: after so long without data the player has given up. */
const LONGEST_WAIT_SEC = 120;

/** Reports at every change, and at each interval while it plays. */
export function createAudioPlayer(
  onStatus: (status: AudioPlayerStatus) => void,
  updateIntervalMs: number,
): AudioPlayer {
  const player = createPhonePlayer(null, { updateInterval: updateIntervalMs });
  let isLoaded = false;
  let isReplaced = false;
  let isWaiting = false;
  let wasSilent = true;

  const read = (status: AudioStatus): AudioPlayerStatus => {
    // The phone takes this back whenever it buffers, as after each seek.
    isLoaded = !status.error && (isLoaded || status.isLoaded);
    return { ...status, isLoaded };
  };
  /**
   * Whenever it is silent, the phone lets other sounds take over. What starts it past `play`, the data that came or a
   * button of the lock screen, minds none of them.
   */
  const takeSoundAgain = ({ isBuffering, playing }: AudioStatus) => {
    if (isBuffering && playing && !isWaiting) keepPhoneAwake(LONGEST_WAIT_SEC);
    isWaiting = isBuffering;
    if (isBuffering || !playing) {
      wasSilent = true;
    } else if (wasSilent) {
      wasSilent = false;
      if (player.playing) player.play();
    }
  };
  const subscription = player.addListener("playbackStatusUpdate", (status) => {
    // Still of the source before: a new one always has to load first.
    if (isReplaced && status.isLoaded) return;
    isReplaced = false;
    takeSoundAgain(status);
    onStatus(read(status));
  });
  const unfollowHeadphones = subscribeToHeadphonesGone(() => player.pause());
  return {
    replace(uri) {
      player.pause();
      isLoaded = false;
      isReplaced = true;
      player.replace({ uri });
    },
    play: () => player.play(),
    pause: () => player.pause(),
    seekTo: (seconds) => player.seekTo(seconds),
    setPlaybackRate: (rate) => player.setPlaybackRate(rate),
    getStatus: () => read(player.currentStatus),
    showNowPlaying(piece) {
      if (!piece) return player.setActiveForLockScreen(false);
      try {
        player.setActiveForLockScreen(true, { artworkUrl: NO_ARTWORK, ...piece }, LOCK_SCREEN_OPTIONS);
      } catch (error) {
        // The phone starts nothing new for an app that has just left the screen. The sound goes on without it.
        console.warn("[audio] lock screen", error);
      }
    },
    release() {
      subscription.remove();
      unfollowHeadphones();
      player.pause();
      player.remove();
      player.release();
    },
  };
}
