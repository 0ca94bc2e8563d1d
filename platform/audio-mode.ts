import { setAudioModeAsync, type AudioMode } from "expo-audio";

export type { AudioMode };

/** How the app's sound meets other apps', the ringer switch and the background. */
export async function setAudioMode(mode: AudioMode): Promise<void> {
  await setAudioModeAsync(mode);
}
