import type { AudioPlayer, AudioPlayerStatus } from "./audio-player";

const CHANGES = ["loadeddata", "durationchange", "play", "pause", "seeked", "ended", "error"];
/** What the buttons of the lock screen do on the phone. */
const SKIP_SECONDS = 10;

export function createAudioPlayer(
  onStatus: (status: AudioPlayerStatus) => void,
  updateIntervalMs: number,
): AudioPlayer {
  const audio = new Audio();
  let isLoaded = false;

  const read = (event?: Event): AudioPlayerStatus => {
    // Every seek takes the data at hand back for a moment.
    isLoaded = !audio.error && (isLoaded || audio.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA);
    return {
      isLoaded,
      playing: !audio.paused && !audio.ended,
      isBuffering: !audio.paused && !audio.ended && audio.readyState < HTMLMediaElement.HAVE_FUTURE_DATA,
      currentTime: audio.currentTime,
      duration: Number.isFinite(audio.duration) ? audio.duration : 0,
      didJustFinish: event?.type === "ended",
      error: audio.error && (audio.error.message || `media error ${audio.error.code}`),
    };
  };
  const report = (event?: Event) => onStatus(read(event));
  for (const change of CHANGES) audio.addEventListener(change, report);
  const timer = setInterval(() => {
    if (!audio.paused) report();
  }, updateIntervalMs);

  const play = () => {
    // A refusal, or a pause that came first, is told by the events.
    audio.play().catch(() => undefined);
  };
  const skip = (seconds: number) => () => {
    audio.currentTime += seconds;
  };
  const buttons: [MediaSessionAction, MediaSessionActionHandler][] = [
    ["play", play],
    ["pause", () => audio.pause()],
    ["seekbackward", skip(-SKIP_SECONDS)],
    ["seekforward", skip(SKIP_SECONDS)],
    ["seekto", ({ seekTime = 0 }) => (audio.currentTime = seekTime)],
  ];

  return {
    replace(uri) {
      audio.pause();
      isLoaded = false;
      audio.src = uri;
    },
    play,
    pause: () => audio.pause(),
    async seekTo(seconds) {
      audio.currentTime = seconds;
    },
    setPlaybackRate(rate) {
      audio.defaultPlaybackRate = rate;
      audio.playbackRate = rate;
    },
    getStatus: () => read(),
    showNowPlaying(piece) {
      const { mediaSession } = navigator;
      mediaSession.metadata =
        piece &&
        new MediaMetadata({
          title: piece.title,
          artist: piece.artist,
          album: piece.albumTitle,
          artwork: piece.artworkUrl ? [{ src: piece.artworkUrl }] : [],
        });
      for (const [action, press] of buttons) mediaSession.setActionHandler(action, piece && press);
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
