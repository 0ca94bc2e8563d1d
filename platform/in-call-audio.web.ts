import type { AudioDeviceReport, InCallAudioKind, InCallAudioOwner } from "./in-call-audio";
import { keepScreenOn } from "./keep-awake";

/** A browser decides by itself where its sound comes out, and knows no ear to hold it to. */
export function startInCallAudio(_owner: InCallAudioOwner, _kind: InCallAudioKind): void {}
export function stopInCallAudio(_owner: InCallAudioOwner): void {}
export function chooseAudioRoute(_route: string): void {}
export const hasLoudspeakerSwitch = (): boolean => false;
export function setLoudspeaker(_on: boolean): void {}
export function setProximitySensor(_on: boolean): void {}
export async function requestHeadsetAccess(): Promise<void> {}

export function onAudioRoutes(_listener: (report: AudioDeviceReport) => void): () => void {
  return () => {};
}

let release: (() => void) | null = null;

export function setKeepScreenOn(on: boolean): void {
  release?.();
  release = on ? keepScreenOn() : null;
}
