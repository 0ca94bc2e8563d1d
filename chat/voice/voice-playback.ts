import { shouldPausePlaybackForAppState } from "../voice-recording-rules";

import { onAppPhaseChange } from "@/platform/app-state";
import { announceAudioStart, onYield } from "@/shell/audio/audio-arbiter";

// One voice message at a time

type PlaybackSlot = { id: string; stop: () => void };

let slot: PlaybackSlot | null = null;

/** The voice that plays, or is about to. */
export function getActiveVoicePlaybackId(): string | null {
  return slot?.id ?? null;
}

/** Stops the voice that played, and all other sound of the app. */
export function requestVoicePlayback(id: string, stop: () => void): void {
  if (slot && slot.id !== id) slot.stop();
  slot = { id, stop };
  announceAudioStart("voice");
}

export function releaseVoicePlayback(id: string): void {
  if (slot?.id === id) slot = null;
}

export function stopActiveVoicePlayback(): void {
  const stopped = slot;
  slot = null;
  stopped?.stop();
}

onYield("voice", stopActiveVoicePlayback);
onAppPhaseChange((phase) => {
  if (shouldPausePlaybackForAppState(phase)) stopActiveVoicePlayback();
});

// From one voice message to the next

type OrderedVoice = { order: number; play: () => void };

const shown = new Map<string, OrderedVoice>();
const heard = new Set<string>();

/** `order` grows with the time of the message; the result takes the voice out again. */
export function registerVoiceOrder(id: string, order: number, play: () => void): () => void {
  const entry = { order, play };
  shown.set(id, entry);
  return () => {
    if (shown.get(id) === entry) shown.delete(id);
  };
}

/** Called when a voice was played to its end: the next one that is still unheard starts. */
export function markVoiceFinished(id: string): void {
  heard.add(id);
  const entries = [...shown].map(([voiceId, { order }]) => ({ id: voiceId, order }));
  const next = pickNextUnheardVoiceId(entries, id, heard);
  if (next !== null) shown.get(next)?.play();
}

export function pickNextUnheardVoiceId(
  entries: readonly { id: string; order: number }[],
  finishedId: string,
  heardIds: ReadonlySet<string>,
): string | null {
  const finished = entries.find(({ id }) => id === finishedId);
  if (!finished) return null;
  const later = entries.filter(({ id, order }) => order > finished.order && !heardIds.has(id));
  return later.sort((one, other) => one.order - other.order)[0]?.id ?? null;
}
