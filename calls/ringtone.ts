import { readRinger } from "@/platform/calls-native";
import { playLoopedSound } from "@/platform/looped-sound";
import { announceAudioStart } from "@/shell/audio/audio-arbiter";
import { startRingingVibration, stopRingingVibration } from "@/shell/ui/haptics";

export type RingtoneKind = "incoming" | "outgoing";

const SOUNDS = {
  incoming: { asset: require("@/assets/ringtone-incoming.wav"), volume: 0.9 },
  outgoing: { asset: require("@/assets/ringtone-outgoing.wav"), volume: 0.5 },
};

/** Rings, or lets the caller hear that it rings there, until the result is called. Never fails. */
export function startRingtone(kind: RingtoneKind): () => void {
  announceAudioStart("ringtone");
  const { asset, volume } = SOUNDS[kind];
  // The sound would be heard on a silenced phone as well.
  const ringer = kind === "incoming" ? readRinger() : "aloud";
  const vibrates = kind === "incoming" && ringer !== "silent";
  let stopSound: (() => void) | null = null;
  try {
    if (ringer === "aloud") stopSound = playLoopedSound(asset, volume);
  } catch (error) {
    console.warn("[calls] ringtone", error);
  }
  if (vibrates) startRingingVibration();

  let stopped = false;
  return () => {
    if (stopped) return;
    stopped = true;
    if (vibrates) stopRingingVibration();
    try {
      stopSound?.();
    } catch {
      // The phone has taken the player back already.
    }
  };
}
