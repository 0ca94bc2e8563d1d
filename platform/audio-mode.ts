import { setAudioModeAsync, type AudioMode } from "expo-audio";

export type { AudioMode };

let wanted: AudioMode | null = null;
let current: AudioMode | null = null;
let lent = false;
let turn: Promise<void> = Promise.resolve();

/** How the app's sound meets other apps', the ringer switch and the background. During a call it waits. */
export function setAudioMode(mode: AudioMode): Promise<void> {
  wanted = mode;
  const outcome = turn.then(apply);
  turn = outcome.catch(() => undefined);
  return outcome;
}

async function apply(): Promise<void> {
  // Each time it is set, the phone turns from talking to playing and to its loudspeaker.
  if (lent || !wanted || wanted === current) return;
  const mode = wanted;
  current = null;
  await setAudioModeAsync(mode);
  current = mode;
}

/** A call sets the phone's audio in its own way. It may do so once the result is there. */
export function lendAudioMode(): Promise<void> {
  lent = true;
  return turn;
}

export function takeBackAudioMode(): void {
  lent = false;
  turn = turn.then(apply).catch(() => undefined);
}
