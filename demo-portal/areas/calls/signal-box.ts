import type { CallSignal } from "@/calls/call-records";

type KeptSignal = { seq: number; fromUserId: string; signal: CallSignal };

/** What the members of a call have sent each other, numbered for each receiver from 1. */
export class SignalBox {
  private readonly received = new Map<string, KeptSignal[]>();
  private readonly lastSeq = new Map<string, number>();
  private readonly taken = new Set<string>();

  /** Null for one that is here already: whoever gets no reply sends the same signal again. */
  put(fromUserId: string, receiverId: string, signal: CallSignal, clientSignalId: string): KeptSignal | null {
    if (this.taken.has(clientSignalId)) return null;
    this.taken.add(clientSignalId);
    const seq = (this.lastSeq.get(receiverId) ?? 0) + 1;
    this.lastSeq.set(receiverId, seq);
    const kept = { seq, fromUserId, signal };
    this.received.set(receiverId, [...(this.received.get(receiverId) ?? []), kept]);
    return kept;
  }

  after(receiverId: string, seq: number): KeptSignal[] {
    return (this.received.get(receiverId) ?? []).filter((signal) => signal.seq > seq);
  }

  /** What the member has sent and received is of no use any more. The numbers go on. */
  forget(userId: string): void {
    this.received.delete(userId);
    for (const [receiverId, signals] of this.received) {
      this.received.set(
        receiverId,
        signals.filter(({ fromUserId }) => fromUserId !== userId),
      );
    }
  }
}
