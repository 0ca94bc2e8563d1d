import { listVoices, speak, stopSpeaking, type Voice } from "@/platform/speech";
import { announceAudioStart } from "@/shell/audio/audio-arbiter";

const MS_PER_CHARACTER = 130;
const SHORTEST_LIMIT_MS = 3_000;

let endNewest = () => {};

/** How long a phrase is waited for where the phone doesn't tell that it has ended. */
export function speechLimitMs(text: string, rate: number): number {
  return Math.max(SHORTEST_LIMIT_MS, (text.length / rate) * MS_PER_CHARACTER);
}

/**
 * Says a phrase in place of the one under way. Waits until it has ended, in whatever way, and never fails. One that
 * was overtaken or silenced before its first word is never spoken.
 */
export function say(text: string, rate: number): Promise<void> {
  endNewest();
  return new Promise((resolve) => {
    let ended = false;
    const end = () => {
      ended = true;
      clearTimeout(timer);
      resolve();
    };
    const timer = setTimeout(end, speechLimitMs(text, rate));
    endNewest = end;
    const begin = () => {
      if (ended) return;
      // A book read aloud would drown it.
      announceAudioStart("voice");
      speak(text, rate, end);
    };
    stopSpeaking().then(begin, begin).catch(end);
  });
}

/** Silence at once, also for a phrase that is about to begin. */
export function hush(): void {
  endNewest();
  stopSpeaking().catch(() => undefined);
}

/** None where the phone doesn't tell. */
export async function availableVoices(): Promise<Voice[]> {
  return listVoices().catch(() => []);
}
