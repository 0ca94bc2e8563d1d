import { requireOptionalNativeModule } from "expo";

export type IncomingNativeCall = {
  callId: string;
  callerName: string;
  kind: "audio" | "video";
  avatarUrl: string | null;
};
export type CallEndReason = "ended" | "declined" | "missed" | "cancelled" | "answered_elsewhere" | "failed";
/** A call in the system's call interface. Every state but "ringing", "dialing" and "disconnected" is a live call. */
export type NativeCallAge = { state: string; ageMs: number };
export type CallConflictState = {
  /** The phone is in a call of another app. */
  systemBusy: boolean;
  /** Counts only where `ownCalls` is missing. */
  hasOwnCall: boolean;
  ownCalls?: readonly NativeCallAge[];
};

/** What the app uses of the native calls module so far. */
type NativeCalls = {
  ensureCallChannel(): void;
  showIncomingCall(call: IncomingNativeCall): Promise<void>;
  endCall(callId: string, reason: CallEndReason): Promise<void>;
  callConflictState(callId: string): CallConflictState;
};

const native = requireOptionalNativeModule<NativeCalls>("TalinkoraCalls");

/** Whether calls can be shown outside the app at all. Without that the operations below do nothing. */
export function hasSystemCallInterface(): boolean {
  return native !== null;
}

/** The notification channel "calls", whose settings the native side owns. */
export function ensureCallNotificationChannel(): void {
  native?.ensureCallChannel();
}

export async function showIncomingCall(call: IncomingNativeCall): Promise<void> {
  await native?.showIncomingCall(call);
}

export async function clearNativeCall(callId: string, reason: CallEndReason): Promise<void> {
  await native?.endCall(callId, reason);
}

export function getCallConflictState(callId: string | null): CallConflictState {
  return native?.callConflictState(callId ?? "") ?? { systemBusy: false, hasOwnCall: false };
}
