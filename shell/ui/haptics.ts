import { playConfirmHaptic, playLongPressHaptic, stopVibration, vibrate } from "@/platform/haptics";

/** Alternating pause and vibration, a pause first. */
export const RING_VIBRATION_PATTERN_MS: readonly number[] = [0, 500, 250, 500, 1000];

/** Played when the member confirms an action. A phone that can't play it stays still. */
export function confirmTap(): void {
  playConfirmHaptic().catch(() => undefined);
}

/** Played when a long press opens a menu. */
export function longPressTap(): void {
  playLongPressHaptic().catch(() => undefined);
}

/** Vibrates for an incoming call until stopped. */
export function startRingingVibration(): void {
  try {
    vibrate(RING_VIBRATION_PATTERN_MS, true);
  } catch {
    // The call rings on without it.
  }
}

export function stopRingingVibration(): void {
  try {
    stopVibration();
  } catch {
    // Nothing vibrates.
  }
}
