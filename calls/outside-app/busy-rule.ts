/*
 * Decides from the phone's call state whether a new call is declined as busy, leaving out calls
 * that are over or have rung for 60 seconds.
 */
import type { CallConflictState, NativeCallAge } from "@/platform/calls-native";

const SERVER_RING_TIMEOUT_MS = 45_000;
const STALE_GRACE_MS = 15_000;
export const STALE_RING_AFTER_MS = SERVER_RING_TIMEOUT_MS + STALE_GRACE_MS;

/** Still ringing long after the server gave the call up. */
export function isStaleConnection({ state, ageMs }: NativeCallAge): boolean {
  return (state === "ringing" || state === "dialing") && ageMs >= STALE_RING_AFTER_MS;
}

export function hasLiveOwnCall({ ownCalls, hasOwnCall }: CallConflictState): boolean {
  // An empty list means no call even if hasOwnCall is true; the flag counts only without a list.
  return ownCalls
    ? ownCalls.some((call) => call.state !== "disconnected" && !isStaleConnection(call))
    : hasOwnCall;
}

export function shouldDeclineAsBusy(conflict: CallConflictState): boolean {
  return conflict.systemBusy || hasLiveOwnCall(conflict);
}
