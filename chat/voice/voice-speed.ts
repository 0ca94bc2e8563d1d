import { secureStorage } from "@/platform/secure-storage";
import { createPersistedStore } from "@/shell/persisted-store";

export const VOICE_SPEEDS: readonly number[] = [1, 1.5, 2];
export const DEFAULT_VOICE_SPEED = 1;
export const VOICE_SPEED_STORAGE_KEY = "tk.chatVoiceSpeed";

export function parseVoiceSpeed(text: string | null | undefined): number {
  const stored = Number(text?.trim() || DEFAULT_VOICE_SPEED);
  return VOICE_SPEEDS.includes(stored) ? stored : DEFAULT_VOICE_SPEED;
}

/** After the fastest comes the normal speed again. */
export function nextVoiceSpeed(speed: number): number {
  const index = VOICE_SPEEDS.indexOf(speed);
  return VOICE_SPEEDS[index < 0 ? 1 : (index + 1) % VOICE_SPEEDS.length] ?? DEFAULT_VOICE_SPEED;
}

export function formatVoiceSpeed(speed: number): string {
  return `${speed}×`;
}

/** One speed for all voice messages. */
export const voiceSpeedStore = createPersistedStore({
  storage: secureStorage,
  key: VOICE_SPEED_STORAGE_KEY,
  initial: DEFAULT_VOICE_SPEED,
  parse: parseVoiceSpeed,
  serialize: String,
});

export function setVoiceSpeed(speed: number): Promise<void> {
  return voiceSpeedStore.update(() => speed);
}
