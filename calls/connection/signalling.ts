import type { CallSignal } from "../call-records";
import type { CallRole, ChatCallPhase } from "../call-state";

import type { NetworkTransport } from "@/platform/calls-native";

/** The number of the last signal taken; the server numbers a call's signals. */
export type SignalSeqState = { readonly lastSeq: number };

export const INITIAL_SIGNAL_SEQ_STATE: SignalSeqState = { lastSeq: 0 };

/** Lets each signal through once, whether it came by the event stream, by a catch-up or by both. */
export function admitCallSignal(
  state: SignalSeqState,
  seq: number | undefined,
): { admit: boolean; next: SignalSeqState } {
  if (seq === undefined) return { admit: true, next: state };
  return seq > state.lastSeq ? { admit: true, next: { lastSeq: seq } } : { admit: false, next: state };
}

export function shouldCatchUpCallSignals(phase: ChatCallPhase): boolean {
  return phase === "connecting" || phase === "active";
}

export const SIGNAL_SEND_RETRY_DELAYS_MS: readonly number[] = [300, 900];

const waitFor = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Gives whether it was sent in the end; with the default wait it never fails. */
export async function sendWithRetry(
  send: () => Promise<unknown>,
  delays: readonly number[] = SIGNAL_SEND_RETRY_DELAYS_MS,
  wait: (ms: number) => Promise<void> = waitFor,
): Promise<boolean> {
  for (let attempt = 0; ; attempt += 1) {
    try {
      await send();
      return true;
    } catch {
      const delay = delays[attempt];
      if (delay === undefined) return false;
      await wait(delay);
    }
  }
}

/** Signals leave one at a time: an answer that overtook its candidates' offer would break the connection. */
export class SignalSendQueue {
  tail: Promise<unknown> = Promise.resolve();

  /** Starts when everything queued before has settled, whatever became of it. */
  enqueue<Result>(task: () => Promise<Result>): Promise<Result> {
    const outcome = this.tail.then(task);
    this.tail = outcome.catch(() => undefined);
    return outcome;
  }
}

export const ICE_RESTART_DEBOUNCE_MS = 5000;

/** A call that changes networks looks for a new way; only the side that made the offer can start that. */
export function shouldRestartIceOnNetworkChange(
  phase: ChatCallPhase,
  role: CallRole,
  previousTransport: NetworkTransport | null,
  transport: NetworkTransport,
  now: number,
  lastRestartAt: number | null,
): boolean {
  return (
    phase === "active" &&
    role === "caller" &&
    transport !== "none" &&
    previousTransport !== null &&
    transport !== previousTransport &&
    (lastRestartAt === null || now - lastRestartAt >= ICE_RESTART_DEBOUNCE_MS)
  );
}

/** What is taken for granted until the other side says otherwise. */
export const DEFAULT_REMOTE_MEDIA = { video: true };

export function buildMediaSignal(video: boolean): CallSignal {
  return { kind: "media", media: { video } };
}

/** Null for the signals that belong to the connection. */
export function readMediaSignal(signal: CallSignal): { video: boolean } | null {
  return signal.kind === "media" ? { video: signal.media.video } : null;
}

/** Null while nothing was announced. */
export function shouldAnnounceMedia(lastAnnounced: boolean | null, current: boolean): boolean {
  return lastAnnounced !== current;
}

export function reconnectRestored(wasReconnecting: boolean, reconnecting: boolean): boolean {
  return wasReconnecting && !reconnecting;
}

export type SdpDecision = "apply" | "ignore-glare" | "ignore-unexpected-state";

/** Whether a description of the other side fits what the connection waits for. */
export function decideSdpApply(sdpType: "offer" | "answer", signalingState: string): SdpDecision {
  if (sdpType === "answer") {
    return signalingState === "have-local-offer" ? "apply" : "ignore-unexpected-state";
  }
  if (signalingState === "stable" || signalingState === "have-remote-offer") return "apply";
  return signalingState === "have-local-offer" ? "ignore-glare" : "ignore-unexpected-state";
}
