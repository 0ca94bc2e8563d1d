import type { CallConflictState, CallEndReason, IncomingNativeCall } from "./calls-native";

/** A browser has no call interface outside the page. */
export function hasSystemCallInterface(): boolean {
  return false;
}

export function ensureCallNotificationChannel(): void {}

export async function showIncomingCall(_call: IncomingNativeCall): Promise<void> {}

export async function clearNativeCall(_callId: string, _reason: CallEndReason): Promise<void> {}

export function getCallConflictState(_callId: string | null): CallConflictState {
  return { systemBusy: false, hasOwnCall: false };
}
