import { declineCallInBackground, hangupCallInBackground } from "./background-call-actions";

function callIdOf(payload: unknown): string | null {
  if (typeof payload !== "object" || payload === null || !("callId" in payload)) return null;
  return typeof payload.callId === "string" && payload.callId !== "" ? payload.callId : null;
}

/** Runs when the member declines a call in the system's call interface. */
export async function declineCallHeadlessTask(payload: unknown): Promise<void> {
  const callId = callIdOf(payload);
  if (callId !== null) await declineCallInBackground(callId);
}

/** Runs when the member ends a call in the system's call interface. */
export async function hangupCallHeadlessTask(payload: unknown): Promise<void> {
  const callId = callIdOf(payload);
  if (callId !== null) await hangupCallInBackground(callId);
}

/**
 * Runs while a call does, until the native side ends it: JavaScript's timers stand still behind a lock screen unless a
 * task runs.
 */
export function keepTalkingHeadlessTask(): Promise<void> {
  return new Promise(() => undefined);
}
