export async function playConfirmHaptic(): Promise<void> {}

export async function playLongPressHaptic(): Promise<void> {}

let repeating: ReturnType<typeof setInterval> | null = null;

/** A browser that was told to vibrate before anybody touched the page complains of it. */
const canVibrate = () => window.navigator.userActivation?.hasBeenActive ?? true;

export function vibrate(patternMs: readonly number[], repeat: boolean): void {
  stopVibration();
  // A browser's pattern begins with a vibration, the phone's with a pause.
  const [firstPause = 0, ...rest] = patternMs;
  const play = () => {
    if (canVibrate()) window.navigator.vibrate?.([0, firstPause, ...rest]);
  };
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
  if (canVibrate()) window.navigator.vibrate?.(0);
}
