import type { MediaApi } from "./media-api";
import {
  currentTrack,
  HEARTBEAT_INTERVAL_SEC,
  listenedBetween,
  type NativePlaybackStatus,
  type PlayerState,
} from "./player-state";

export type ListeningReports = {
  /** Counts what was heard up to this update, and reports it from time to time. */
  follow(update: NativePlaybackStatus, state: PlayerState): void;
  /** Reports what was heard of the current track so far. */
  report(state: PlayerState): void;
  /** Reports the rest, and that nobody listens any more. */
  end(state: PlayerState): void;
  /** The same, if the last update was of sound. */
  endIfHeard(state: PlayerState): void;
  /** What lies between is not listened to. */
  jumpTo(positionSec: number): void;
  /** The updates to come are of another source. */
  startSource(): void;
};

/** Tells the portal how long which track was listened to. A report that fails is lost. */
export function createListeningReports(
  api: Pick<MediaApi, "heartbeat" | "stopListening">,
  now: () => number,
): ListeningReports {
  let lastPositionSec: number | null = null;
  /** Not reported yet. Reports are in whole seconds; what they round off counts in the next one. */
  let heardSec = 0;
  let reportedAtMs = 0;
  let wasHeard = false;

  function report(state: PlayerState): void {
    const track = currentTrack(state);
    const listenedSeconds = Math.round(heardSec);
    if (!track || listenedSeconds <= 0) return;
    heardSec -= listenedSeconds;
    reportedAtMs = now();
    const positionSeconds = Math.floor(state.positionSec);
    api.heartbeat({ trackId: track.id, positionSeconds, listenedSeconds }).catch(() => undefined);
  }

  function end(state: PlayerState): void {
    wasHeard = false;
    if (!currentTrack(state)) return;
    report(state);
    api.stopListening().catch(() => undefined);
  }

  const endIfHeard = (state: PlayerState) => {
    if (wasHeard) end(state);
  };

  return {
    report,
    end,
    endIfHeard,
    follow({ playing, isLoaded, currentTime }, state) {
      const isHeard = playing && isLoaded;
      heardSec += listenedBetween(lastPositionSec, currentTime, isHeard);
      if (Number.isFinite(currentTime)) lastPositionSec = currentTime;
      if (!isHeard) return endIfHeard(state);
      wasHeard = true;
      // A clock that was put back must not end the reports.
      if (Math.abs(now() - reportedAtMs) >= HEARTBEAT_INTERVAL_SEC * 1000) report(state);
    },
    jumpTo(positionSec) {
      lastPositionSec = positionSec;
    },
    startSource() {
      wasHeard = false;
      lastPositionSec = null;
      reportedAtMs = now();
    },
  };
}
