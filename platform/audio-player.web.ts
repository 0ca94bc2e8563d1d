import type { AudioPlayer, AudioPlayerStatus } from "./audio-player";

const CHANGES = ["loadeddata", "durationchange", "play", "pause", "seeked", "ended", "error"];

export function createAudioPlayer(
  onStatus: (status: AudioPlayerStatus) => void,
  updateIntervalMs: number,
): AudioPlayer {
  const audio = new Audio();
  let isLoaded = false;

  const report = (event?: Event) => {
    // Every seek takes the data at hand back for a moment.
    isLoaded ||= audio.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA;
    onStatus({
      isLoaded,
      playing: !audio.paused && !audio.ended,
      currentTime: audio.currentTime,
      duration: Number.isFinite(audio.duration) ? audio.duration : 0,
      didJustFinish: event?.type === "ended",
      error: audio.error && (audio.error.message || `media error ${audio.error.code}`),
    });
  };
  for (const change of CHANGES) audio.addEventListener(change, report);
  const timer = setInterval(() => {
    if (!audio.paused) report();
  }, updateIntervalMs);

  return {
    replace(uri) {
      audio.pause();
      isLoaded = false;
      audio.src = uri;
    },
    play() {
      // A refusal, or a pause that came first, is told by the events.
      audio.play().catch(() => undefined);
    },
    pause: () => audio.pause(),
    async seekTo(seconds) {
      audio.currentTime = seconds;
    },
    setPlaybackRate(rate) {
      audio.defaultPlaybackRate = rate;
      audio.playbackRate = rate;
    },
    release() {
      clearInterval(timer);
      for (const change of CHANGES) audio.removeEventListener(change, report);
      audio.pause();
      audio.removeAttribute("src");
      audio.load();
    },
  };
}
