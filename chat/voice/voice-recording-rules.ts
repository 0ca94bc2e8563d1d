import type { ChatCallPhase } from "@/calls/call-context";

export const VOICE_RECORD_MAX_SECONDS = 600;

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

export function isCallActive(phase: ChatCallPhase): boolean {
  return phase !== "idle" && phase !== "ended";
}

export function canRecordVoice(phase: ChatCallPhase): boolean {
  return !isCallActive(phase);
}

/** Stops a recording, an upload and a playing voice message. */
export function shouldInterruptForIncomingCall(phase: ChatCallPhase): boolean {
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

export function shouldAutoStopRecording(elapsedSec: number, limit = VOICE_RECORD_MAX_SECONDS): boolean {
  return elapsedSec >= limit;
}

/** A finished recording's whole seconds, at least 1, by the recorder's clock or else by its last report. */
export function recordedSeconds(currentTimeSec: number | undefined, reportedMs: number): number {
  return Math.max(1, Math.round(currentTimeSec || reportedMs / 1000));
}
