import { buildUploadFormPart, type UploadFormPart } from "@/shell/api/upload-form-part";

export const VOICE_RECORD_MAX_SECONDS = 600;
export const WAVEFORM_POINTS = 40;
export const VOICE_UPLOAD_FILE_NAME = "voice.m4a";
export const VOICE_UPLOAD_MIME_TYPE = "audio/mp4";

const FLAT_LEVEL = 30;
const QUIETEST_DB = -50;

/** 64 kbit/s mono is plenty for speech and small enough for a weak connection. */
export const VOICE_RECORDING_OPTIONS = {
  extension: ".m4a",
  sampleRate: 44_100,
  numberOfChannels: 1,
  bitRate: 64_000,
  isMeteringEnabled: true,
  android: { outputFormat: "mpeg4", audioEncoder: "aac" },
  ios: {
    outputFormat: "aac ",
    audioQuality: 64,
    linearPCMBitDepth: 16,
    linearPCMIsBigEndian: false,
    linearPCMIsFloat: false,
  },
  web: { mimeType: "audio/webm", bitsPerSecond: 64_000 },
} as const;

// When recording and playing are allowed

/** Where the one-to-one call of this phone stands. */
type CallPhase = "idle" | "incoming" | "outgoing" | "connecting" | "active" | "ended";

export function isCallActive(phase: CallPhase): boolean {
  return phase !== "idle" && phase !== "ended";
}

export function canRecordVoice(phase: CallPhase): boolean {
  return !isCallActive(phase);
}

/** Stops a recording, an upload and a playing voice message. */
export function shouldInterruptForIncomingCall(phase: CallPhase): boolean {
  return phase === "incoming";
}

export function shouldCancelRecordingForAppState(state: string): boolean {
  return state === "background";
}

export function shouldPausePlaybackForAppState(state: string): boolean {
  return state === "background";
}

let recordingActive = false;

/** Tells every voice player to keep silent: it would be heard in the recording. */
export function setRecordingActive(on: boolean): void {
  recordingActive = on;
}

export function isRecordingActive(): boolean {
  return recordingActive;
}

// The recorder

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
      return phase === "recording" ? { ...state, phase: "uploading" } : state;
    case "cancel":
      return phase === "recording" ? INITIAL_VOICE_RECORDER_STATE : state;
    case "interrupt":
      return phase === "recording" || phase === "uploading" ? INITIAL_VOICE_RECORDER_STATE : state;
    case "sent":
      return phase === "uploading" ? INITIAL_VOICE_RECORDER_STATE : state;
    case "dismiss":
      return phase === "error" ? INITIAL_VOICE_RECORDER_STATE : state;
    case "failed":
      return phase === "uploading" ? failedWith(action.message) : state;
    case "startFailed":
      return phase === "idle" ? failedWith(action.message) : state;
  }
}

function failedWith(error: string): VoiceRecorderState {
  return { phase: "error", elapsedSec: 0, error };
}

export function shouldAutoStopRecording(elapsedSec: number, limit = VOICE_RECORD_MAX_SECONDS): boolean {
  return elapsedSec >= limit;
}

/** A finished recording's whole seconds, at least 1, by the recorder's clock or else by its last report. */
export function recordedSeconds(currentTimeSec: number | undefined, reportedMs: number): number {
  return Math.max(1, Math.round(currentTimeSec || reportedMs / 1000));
}

// The waveform

export function flatWaveform(length = WAVEFORM_POINTS, level = FLAT_LEVEL): number[] {
  return Array.from({ length }, () => level);
}

/** A loudness reading in dB as a level from 0 to 100. */
export function normalizeMeteringLevel(db: number | null | undefined): number {
  if (typeof db !== "number" || !Number.isFinite(db)) return 0;
  const clamped = Math.min(0, Math.max(QUIETEST_DB, db));
  return Math.round(((clamped - QUIETEST_DB) / -QUIETEST_DB) * 100);
}

/** Means over equal stretches; a short recording keeps the levels it has. */
export function downsampleWaveform(levels: readonly number[], points = WAVEFORM_POINTS): number[] {
  if (levels.length === 0) return flatWaveform(points);
  if (levels.length <= points) return [...levels];
  const stretch = levels.length / points;
  return Array.from({ length: points }, (_, index) => {
    const start = Math.floor(index * stretch);
    const end = Math.max(Math.floor((index + 1) * stretch), start + 1);
    const sum = levels.slice(start, end).reduce((total, level) => total + level, 0);
    return Math.round(sum / (end - start));
  });
}

// Texts and the upload

/** 0:05, 10:00, 1:02:05 */
export function formatVoiceTime(seconds: number): string {
  const total = Math.max(0, Math.round(seconds));
  const twoDigits = (part: number) => String(part).padStart(2, "0");
  const minutes = Math.floor(total / 60);
  const rest = twoDigits(total % 60);
  if (minutes < 60) return `${minutes}:${rest}`;
  return `${Math.floor(minutes / 60)}:${twoDigits(minutes % 60)}:${rest}`;
}

/** Fails when the recording can't be read. */
export function buildVoiceUploadPart(uri: string): Promise<UploadFormPart> {
  return buildUploadFormPart({ uri, name: VOICE_UPLOAD_FILE_NAME, type: VOICE_UPLOAD_MIME_TYPE });
}

export function describeVoiceUploadError(): string {
  return "Не удалось отправить голосовое";
}
