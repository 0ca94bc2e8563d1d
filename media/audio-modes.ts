import { setAudioMode, type AudioMode } from "@/platform/audio-mode";

export const APP_PLAYBACK_AUDIO_MODE: AudioMode = {
  playsInSilentMode: true,
  interruptionMode: "doNotMix",
  allowsRecording: false,
  shouldPlayInBackground: true,
  shouldRouteThroughEarpiece: false,
  allowsBackgroundRecording: false,
};

export const RECORDING_AUDIO_MODE: AudioMode = {
  ...APP_PLAYBACK_AUDIO_MODE,
  allowsRecording: true,
  shouldPlayInBackground: false,
};

/** Never fails: sound in the mode of before is better than none. */
export async function ensurePlaybackAudioMode(): Promise<void> {
  await setAudioMode(APP_PLAYBACK_AUDIO_MODE).catch(() => undefined);
}

/** Never fails. */
export async function applyRecordingAudioMode(): Promise<void> {
  await setAudioMode(RECORDING_AUDIO_MODE).catch(() => undefined);
}
