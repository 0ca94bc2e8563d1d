/**
 * Holds the phases of a voice recording as a pure reducer: each action is checked against the
 * current phase and gives either a new state or the same object back. The usual path is idle,
 * recording, uploading and idle again, with failures ending in error until they are dismissed or a
 * new start replaces them.
 */
export type VoiceRecorderState = {
  phase: "idle" | "recording" | "uploading" | "error";
  elapsedSec: number;
  /** What the member is told in the phase "error". */
  error: string | null;
};

export type VoiceRecorderAction =
  | { type: "start" | "cancel" | "stop" | "sent" | "dismiss" | "interrupt" }
  | { type: "tick"; elapsedSec: number }
  | { type: "failed" | "startFailed"; message: string };

export const INITIAL_VOICE_RECORDER_STATE: VoiceRecorderState = { phase: "idle", elapsedSec: 0, error: null };

/** An action that doesn't fit the phase changes nothing: answers may come after an interruption. */
export function reduceVoiceRecorder(
  state: VoiceRecorderState,
  action: VoiceRecorderAction,
): VoiceRecorderState {
  const { phase } = state;
  switch (action.type) {
    case "start":
      return phase === "idle" || phase === "error"
        ? { phase: "recording", elapsedSec: 0, error: null }
        : state;
    case "tick":
      return phase === "recording" ? { ...state, elapsedSec: action.elapsedSec } : state;
    case "stop":
      // The spread keeps elapsedSec, so the length stays known during the upload.
      return phase === "recording" ? { ...state, phase: "uploading" } : state;
    case "cancel":
      return phase === "recording" ? INITIAL_VOICE_RECORDER_STATE : state;
    // Unlike a cancel, it also leaves the uploading phase; a later "sent" or "failed" then finds
    // idle and changes nothing.
    case "interrupt":
      return phase === "recording" || phase === "uploading" ? INITIAL_VOICE_RECORDER_STATE : state;
    case "sent":
      return phase === "uploading" ? INITIAL_VOICE_RECORDER_STATE : state;
    case "dismiss":
      return phase === "error" ? INITIAL_VOICE_RECORDER_STATE : state;
    case "failed":
      return phase === "uploading" ? failedWith(action.message) : state;
    // Expected in idle, since "start" already means recording.
    case "startFailed":
      return phase === "idle" ? failedWith(action.message) : state;
  }
}

function failedWith(error: string): VoiceRecorderState {
  return { phase: "error", elapsedSec: 0, error };
}
