export async function playConfirmHaptic(): Promise<void> {}

export async function playLongPressHaptic(): Promise<void> {}

let repeating: ReturnType<typeof setInterval> | null = null;

export function vibrate(patternMs: readonly number[], repeat: boolean): void {
  stopVibration();
  // A browser's pattern begins with a vibration, the phone's with a pause.
  const [firstPause = 0, ...rest] = patternMs;
  const play = () => void window.navigator.vibrate?.([0, firstPause, ...rest]);
  play();
  if (repeat)
    repeating = setInterval(
      play,
      patternMs.reduce((sum, part) => sum + part, 0),
    );
}

export function stopVibration(): void {
  if (repeating !== null) clearInterval(repeating);
  repeating = null;
  window.navigator.vibrate?.(0);
}
