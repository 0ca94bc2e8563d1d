import type { StatsEntry } from "@/platform/webrtc-types";

/** Levels as WebRTC measures them, from 0 to 1. Who has begun may speak more softly. */
export const SPEAKING_START_LEVEL = 0.05;
export const SPEAKING_STOP_LEVEL = 0.02;
/** People breathe between words. */
export const SPEAKING_HOLD_MS = 600;

type Voice = { speaking: boolean; lastLoudAt: number };
/** By member. */
export type SpeakingState = Readonly<Record<string, Voice>>;

export const EMPTY_SPEAKING_STATE: SpeakingState = {};

const SILENT: Voice = { speaking: false, lastLoudAt: 0 };
const NOBODY: ReadonlySet<string> = new Set();

export function nextSpeakingState(
  previous: SpeakingState,
  levels: Readonly<Record<string, number>>,
  now: number,
  muted = NOBODY,
): SpeakingState {
  const next: Record<string, Voice> = {};
  for (const id of new Set([...Object.keys(previous), ...Object.keys(levels)])) {
    const prior = previous[id] ?? SILENT;
    const level = levels[id] ?? 0;
    if (muted.has(id)) {
      next[id] = { speaking: false, lastLoudAt: prior.lastLoudAt };
      continue;
    }
    const lastLoudAt = level > SPEAKING_STOP_LEVEL ? now : prior.lastLoudAt;
    const speaking = prior.speaking ? now - lastLoudAt < SPEAKING_HOLD_MS : level > SPEAKING_START_LEVEL;
    next[id] = { speaking, lastLoudAt };
  }
  return next;
}

/** In an order that stays the same from one sample to the next. */
export function speakingIds(state: SpeakingState): string[] {
  return Object.keys(state)
    .filter((id) => state[id]?.speaking)
    .sort();
}

/** How loud the other side of a connection is. */
export function remoteAudioLevel(entries: readonly StatsEntry[]): number {
  return loudest(entries, "inbound-rtp");
}

/** How loud the member's own microphone is. */
export function localAudioLevel(entries: readonly StatsEntry[]): number {
  return loudest(entries, "media-source");
}

function loudest(entries: readonly StatsEntry[], type: string): number {
  const levels = entries
    .filter((entry) => entry.type === type && entry.kind === "audio")
    .map(({ audioLevel }) => (typeof audioLevel === "number" ? audioLevel : 0));
  return Math.max(0, ...levels);
}
