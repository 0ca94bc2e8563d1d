import * as Haptics from "expo-haptics";
import { Vibration } from "react-native";

export async function playConfirmHaptic(): Promise<void> {
  const { Confirm, Context_Click } = Haptics.AndroidHaptics;
  // Android 10 and older know no confirmation.
  await Haptics.performAndroidHapticsAsync(Confirm).catch(() =>
    Haptics.performAndroidHapticsAsync(Context_Click),
  );
}

export async function playLongPressHaptic(): Promise<void> {
  await Haptics.performAndroidHapticsAsync(Haptics.AndroidHaptics.Long_Press);
}

/** Alternating pause and vibration in milliseconds, a pause first; repeats until stopped when asked. */
export function vibrate(patternMs: readonly number[], repeat: boolean): void {
  Vibration.vibrate([...patternMs], repeat);
}

export function stopVibration(): void {
  Vibration.cancel();
}
