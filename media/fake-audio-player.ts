import type { NativePlaybackStatus } from "./player-state";

import type { AudioPlayer, NowPlaying } from "@/platform/audio-player";

/** How long a status is under way, so that it can be outdated when it comes. */
export const REPORT_MS = 20;
export const BUFFERING_MS = 60;
const INTERVAL_MS = 500;

export type FakeAudioPlayer = AudioPlayer & {
  /** The address of the source that can be heard; null while silent. */
  heard(): string | null;
  position(): number;
  shown(): NowPlaying | null;
  /** The source breaks, as when the connection goes. */
  breakDown(): void;
  /** The piece is heard to its end. */
  finish(): void;
};

/** A phone's player over jest's fake clock: it buffers each source for a moment and reports with a delay. */
export function createFakeAudioPlayer(
  onStatus: (status: NativePlaybackStatus) => void,
  durationSec = 10_000,
): FakeAudioPlayer {
  let source = "";
  let phase: "buffering" | "ready" | "ended" | "failed" = "failed";
  let wantsToPlay = false;
  let hasLoaded = false;
  /** What the phone tells as `playing` while it buffers, also after a pause. */
  let wasPlaying = false;
  let currentTime = 0;
  let nowPlaying: NowPlaying | null = null;
  let buffering: ReturnType<typeof setTimeout> | undefined;

  const isPlaying = () => wantsToPlay && phase === "ready";
  const getStatus = (): NativePlaybackStatus => ({
    isLoaded: hasLoaded && phase !== "failed",
    playing: phase === "buffering" ? wasPlaying : isPlaying(),
    isBuffering: phase === "buffering",
    currentTime,
    duration: phase === "buffering" ? 0 : durationSec,
    didJustFinish: false,
    error: null,
  });
  const report = (part: Partial<NativePlaybackStatus> = {}) => {
    const status = { ...getStatus(), ...part };
    const reported = source;
    setTimeout(() => {
      if (reported === source) onStatus(status);
    }, REPORT_MS);
  };
  const buffer = () => {
    clearTimeout(buffering);
    phase = "buffering";
    report();
    buffering = setTimeout(() => {
      phase = "ready";
      hasLoaded = true;
      wasPlaying = wantsToPlay;
      report();
    }, BUFFERING_MS);
  };
  const want = (playing: boolean) => {
    const before = isPlaying();
    wantsToPlay = playing;
    if (isPlaying() === before) return;
    wasPlaying = playing;
    report();
  };
  setInterval(() => {
    if (!isPlaying()) return;
    currentTime += INTERVAL_MS / 1000;
    report();
  }, INTERVAL_MS);

  return {
    heard: () => (isPlaying() ? source : null),
    position: () => currentTime,
    shown: () => nowPlaying,
    breakDown() {
      clearTimeout(buffering);
      phase = "failed";
      report({ error: "source error" });
      report();
    },
    finish() {
      phase = "ended";
      currentTime = durationSec;
      report({ didJustFinish: true });
    },
    replace(uri) {
      want(false);
      source = uri;
      currentTime = 0;
      hasLoaded = false;
      buffer();
    },
    play: () => want(true),
    pause: () => want(false),
    async seekTo(seconds) {
      currentTime = seconds;
      buffer();
      await new Promise((resolve) => setTimeout(resolve, 2 * REPORT_MS));
    },
    setPlaybackRate: () => undefined,
    getStatus,
    showNowPlaying(piece) {
      nowPlaying = piece;
    },
    release: () => undefined,
  };
}
