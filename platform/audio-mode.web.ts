import type { AudioMode } from "./audio-mode";

/** A browser decides by itself how its tabs sound together. */
export async function setAudioMode(_mode: AudioMode): Promise<void> {}
export async function lendAudioMode(): Promise<void> {}
export function takeBackAudioMode(): void {}
