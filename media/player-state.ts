import type { MediaTrack } from "./media-api";

import type { AudioPlayerStatus } from "@/platform/audio-player";
import type { AudioOwner } from "@/shell/audio/audio-arbiter";
import { formatDuration } from "@/shell/text/duration";

export type PlayerStatus = "idle" | "loading" | "buffering" | "playing" | "paused" | "ended" | "error";

/** What the player of music and audiobooks shows. "idle" only as INITIAL_PLAYER_STATE. */
export type PlayerState = {
  queue: readonly MediaTrack[];
  /** Of the current track; -1 when there is none. */
  index: number;
  status: PlayerStatus;
  positionSec: number;
  /** As the portal says until the player knows better; 0 when unknown. */
  durationSec: number;
  /** Shown while the status is "error". */
  error: string | null;
  /** A call or its ringing paused what played: it comes back when the call has ended. */
  resumeAfterCall: boolean;
};

export type NativePlaybackStatus = AudioPlayerStatus;

export type PlayerAction =
  | { type: "load"; queue: readonly MediaTrack[]; index: number }
  | { type: "native"; snapshot: NativePlaybackStatus }
  | { type: "play" }
  | { type: "pause" }
  | { type: "seek"; positionSec: number }
  | { type: "interrupt"; reason: AudioOwner | "call" }
  | { type: "call-ended" }
  | { type: "fail"; message: string }
  | { type: "next" }
  | { type: "previous" }
  | { type: "stop" };

export const INITIAL_PLAYER_STATE: PlayerState = {
  queue: [],
  index: -1,
  status: "idle",
  positionSec: 0,
  durationSec: 0,
  error: null,
  resumeAfterCall: false,
};

/** Further into a track than this, "previous" goes to its start first. */
export const RESTART_THRESHOLD_SEC = 3;
/** A step of the skip buttons, and of the seek bar for those who don't drag. */
export const SKIP_SECONDS = 10;
/** The least time between two reports of what was listened to. */
export const HEARTBEAT_INTERVAL_SEC = 30;

/** An action that doesn't fit gives the same object back. */
export function playerReducer(state: PlayerState, action: PlayerAction): PlayerState {
  if (action.type === "load") {
    const { queue, index } = action;
    if (queue.length === 0) return state;
    return startTrack({ ...state, queue }, Math.min(queue.length - 1, Math.max(0, Math.floor(index) || 0)));
  }
  if (state.status === "idle") return state;

  switch (action.type) {
    case "native":
      return followPlayer(state, action.snapshot);
    case "play":
      return play(state);
    case "pause":
      return isActive(state) || state.status === "paused"
        ? { ...state, status: "paused", resumeAfterCall: false }
        : state;
    case "seek":
      return moveTo(state, clampPosition(action.positionSec, state.durationSec));
    case "interrupt":
      if (!isActive(state)) return state;
      return {
        ...state,
        status: "paused",
        resumeAfterCall: action.reason === "call" || action.reason === "ringtone",
      };
    case "call-ended":
      return state.resumeAfterCall ? { ...state, status: "buffering", resumeAfterCall: false } : state;
    case "fail":
      return { ...state, status: "error", error: action.message, resumeAfterCall: false };
    case "next":
      return hasNext(state) ? startTrack(state, state.index + 1) : state;
    case "previous":
      return state.positionSec > RESTART_THRESHOLD_SEC || !hasPrevious(state)
        ? moveTo(state, 0)
        : startTrack(state, state.index - 1);
    case "stop":
      return INITIAL_PLAYER_STATE;
  }
}

function startTrack(state: PlayerState, index: number): PlayerState {
  return {
    ...state,
    index,
    status: "loading",
    positionSec: 0,
    durationSec: state.queue[index]?.durationSeconds ?? 0,
    error: null,
    resumeAfterCall: false,
  };
}

function play(state: PlayerState): PlayerState {
  switch (state.status) {
    case "ended":
      return startTrack(state, state.index);
    case "error":
      // Back to the start would lose the place in a chapter of hours.
      return { ...state, status: "loading", error: null, resumeAfterCall: false };
    case "paused":
      return { ...state, status: "buffering", resumeAfterCall: false };
    default:
      return { ...state, resumeAfterCall: false };
  }
}

function moveTo(state: PlayerState, positionSec: number): PlayerState {
  return { ...state, positionSec, status: state.status === "ended" ? "paused" : state.status };
}

function followPlayer(state: PlayerState, snapshot: NativePlaybackStatus): PlayerState {
  const { status } = state;
  const isKnown = Number.isFinite(snapshot.duration) && snapshot.duration > 0;
  const durationSec = isKnown ? snapshot.duration : state.durationSec;
  const positionSec = clampPosition(snapshot.currentTime, durationSec);

  if (snapshot.error) {
    return {
      ...state,
      status: "error",
      error: snapshot.error,
      positionSec: positionSec || state.positionSec,
    };
  }
  if (snapshot.didJustFinish) {
    return { ...state, status: "ended", positionSec: durationSec, durationSec, resumeAfterCall: false };
  }
  if (!snapshot.isLoaded) return status === "loading" ? { ...state, durationSec } : state;
  if (snapshot.playing) {
    return {
      ...state,
      status: snapshot.isBuffering ? "buffering" : "playing",
      positionSec,
      durationSec,
      error: null,
      resumeAfterCall: false,
    };
  }
  if (snapshot.isBuffering && status !== "paused") {
    return { ...state, status: status === "loading" ? "loading" : "buffering", positionSec, durationSec };
  }
  // Nothing has been heard yet, or everything: neither is a pause.
  if (status === "ended" || (status === "loading" && positionSec === 0)) return { ...state, durationSec };
  return { ...state, status: "paused", positionSec, durationSec };
}

export function currentTrack({ queue, index }: PlayerState): MediaTrack | null {
  return queue[index] ?? null;
}

export function hasNext({ queue, index }: PlayerState): boolean {
  return index >= 0 && index < queue.length - 1;
}

export function hasPrevious({ index }: PlayerState): boolean {
  return index > 0;
}

/** Plays, or is about to. */
export function isActive({ status }: PlayerState): boolean {
  return status === "playing" || status === "buffering" || status === "loading";
}

/** How a list marks the row of this track. */
export function playbackOf(state: PlayerState, trackId: string): "none" | "playing" | "paused" {
  if (state.status === "idle" || currentTrack(state)?.id !== trackId) return "none";
  return isActive(state) ? "playing" : "paused";
}

/** A duration of 0 is unknown and holds nothing back. */
export function clampPosition(sec: number, durationSec: number): number {
  if (!Number.isFinite(sec) || sec < 0) return 0;
  return durationSec > 0 ? Math.min(sec, durationSec) : sec;
}

export function skipBy(positionSec: number, deltaSec: number, durationSec: number): number {
  return clampPosition(positionSec + deltaSec, durationSec);
}

export function positionFromRatio(ratio: number, durationSec: number): number {
  return durationSec > 0 && Number.isFinite(ratio) ? heldToOne(ratio) * durationSec : 0;
}

export function progressRatio(positionSec: number, durationSec: number): number {
  return durationSec > 0 && Number.isFinite(positionSec) ? heldToOne(positionSec / durationSec) : 0;
}

function heldToOne(ratio: number): number {
  return Math.min(1, Math.max(0, ratio));
}

/** 0:00, 9:07, 1:02:05. */
export function formatClock(sec: number): string {
  return formatDuration(wholeSeconds(sec));
}

/** For screen readers: 1 ч 0 мин 5 с. */
export function spokenClock(sec: number): string {
  const total = wholeSeconds(sec);
  const hours = Math.floor(total / 3600);
  const minutes = Math.floor((total % 3600) / 60);
  const parts = [`${total % 60} с`];
  if (minutes > 0 || hours > 0) parts.unshift(`${minutes} мин`);
  if (hours > 0) parts.unshift(`${hours} ч`);
  return parts.join(" ");
}

function wholeSeconds(sec: number): number {
  return Number.isFinite(sec) && sec > 0 ? Math.floor(sec) : 0;
}

/** The time heard between two reports of the player; a jump is not listening. */
export function listenedBetween(
  previousSec: number | null,
  currentSec: number,
  playingLoaded: boolean,
  maxStepSec = 5,
): number {
  if (!playingLoaded || previousSec === null || !Number.isFinite(currentSec)) return 0;
  const step = currentSec - previousSec;
  return step > 0 && step <= maxStepSec ? step : 0;
}

/** An address near its end could run out while its track still plays. */
export function isStreamUrlFresh(
  fetchedAtMs: number,
  expiresInSeconds: number,
  nowMs: number,
  marginSec = 600,
): boolean {
  return expiresInSeconds > 0 && nowMs - fetchedAtMs < (expiresInSeconds - marginSec) * 1000;
}
