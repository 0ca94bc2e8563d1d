type CallRecord = { state: "ringing" | "ended"; at: number };

/** Remembers the calls of the last minutes, so that one call rings once, whoever reports it first. */
export class CallLifecycleTracker {
  private readonly calls = new Map<string, CallRecord>();

  constructor(private readonly ttlMs = 300_000) {}

  handleIncoming(callId: string, at = performance.now()): "ring" | "duplicate" {
    this.forgetOld(at);
    if (this.calls.has(callId)) return "duplicate";
    this.calls.set(callId, { state: "ringing", at });
    return "ring";
  }

  isRinging(callId: string, at = performance.now()): boolean {
    this.forgetOld(at);
    return this.calls.get(callId)?.state === "ringing";
  }

  /** An end is kept for an unknown call too: the push that announces the call may still come. */
  handleEnded(callId: string, at = performance.now()): "end" | "duplicate" {
    this.forgetOld(at);
    if (this.calls.get(callId)?.state === "ended") return "duplicate";
    this.calls.set(callId, { state: "ended", at });
    return "end";
  }

  private forgetOld(now: number): void {
    for (const [callId, { at }] of this.calls) {
      if (now - at > this.ttlMs) this.calls.delete(callId);
    }
  }
}

export const callLifecycleTracker = new CallLifecycleTracker();
