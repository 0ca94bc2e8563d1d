import type { ChatMessage } from "../records";
import { shouldPausePlaybackForAppState } from "./voice-recording-rules";

import { onAppPhaseChange } from "@/platform/app-state";
import { announceAudioStart, onYield } from "@/shell/audio/audio-arbiter";
import { createStore, type ReadableStore } from "@/shell/store";

type PlaybackSlot = { id: string; stop: () => void };

let slot: PlaybackSlot | null = null;

const latest = createStore<string | null>(null);

/** The voice that played last, also while it is paused. */
export const latestVoiceId: ReadableStore<string | null> = latest;

/** Stops the voice that played, and all other sound of the app. */
export function requestVoicePlayback(id: string, stop: () => void): void {
  // Of the same voice too: its room may stand open twice.
  slot?.stop();
  slot = { id, stop };
  latest.set(id);
  announceAudioStart("voice");
}

export const playingVoiceId = (): string | null => slot?.id ?? null;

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

/** `order` grows with the time of the message. */
export type VoicePlace = { conversationId: string; order: number };

type ShownVoice = VoicePlace & { id: string; play: () => void };

/** A room that stands open twice shows its voices twice: the last one is on top. */
let shown: readonly ShownVoice[] = [];
const voiceOnTop = (id: string) => shown.findLast((voice) => voice.id === id);
const heard = new Set<string>();

/** The result takes the voice out again. */
export function registerVoiceOrder(
  id: string,
  { conversationId, order }: VoicePlace,
  play: () => void,
): () => void {
  const entry = { id, conversationId, order, play };
  shown = [...shown, entry];
  return () => {
    shown = shown.filter((voice) => voice !== entry);
  };
}

/** Called when a voice was played to its end: the next one that is still unheard starts. */
export function markVoiceFinished(id: string): void {
  heard.add(id);
  // Another room may stand open below this one.
  const conversationId = voiceOnTop(id)?.conversationId;
  const entries = shown.filter((voice) => voice.conversationId === conversationId);
  const next = pickNextUnheardVoiceId(entries, id, heard);
  if (next !== null) voiceOnTop(next)?.play();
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

/**
 * The messages whose rows must stay when they are out of sight: the voice that plays would fall silent with
 * its row, and the one after it could not follow.
 */
export function messagesKeptForVoice(messages: readonly ChatMessage[], voiceId: string | null): string[] {
  if (voiceId === null) return [];
  const playing = messages.findIndex(({ attachments }) => attachments.some(({ id }) => id === voiceId));
  if (playing === -1) return [];
  const next = messages.findIndex(
    ({ attachments }, index) =>
      index > playing && attachments.some(({ id, kind }) => kind === "voice" && !heard.has(id)),
  );
  return [messages[playing], messages[next]].flatMap((message) => message?.id ?? []);
}
