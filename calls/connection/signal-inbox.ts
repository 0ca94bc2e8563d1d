import type { Pauses } from "../engine/pauses";
import { admitCallSignal, type SignalSeqState } from "./signalling";

type Options<Signal> = {
  /** The number of the last signal that counts as taken. */
  lastSeq: number;
  /** Nothing is handed on before the first catch-up. */
  isBehind: boolean;
  /** The server's signals after that number, rising. */
  fetchAfter(seq: number): Promise<readonly Signal[]>;
  /** Takes each signal once, in the server's order. */
  deliver(signal: Signal): void;
  pauses: Pauses;
};

export type SignalInbox<Signal> = {
  /** From the event stream. */
  receive(signal: Signal): void;
  /** Fetches what the stream may have missed. Goes on until the server has answered or the waits have ended. */
  catchUp(): Promise<void>;
};

const FETCH_LIMIT_MS = 6000;
const RETRY_MS = [500, 1000, 2000, 4000] as const;

/**
 * Brings the signals of the event stream and those fetched from the server into one order. While a catch-up is due
 * or runs, the stream's wait: taken at once, they would pass for all that came before them.
 */
export function createSignalInbox<Signal extends { seq?: number | undefined }>({
  lastSeq,
  isBehind,
  fetchAfter,
  deliver,
  pauses,
}: Options<Signal>): SignalInbox<Signal> {
  let filter: SignalSeqState = { lastSeq };
  let behind = isBehind;
  let held: Signal[] = [];
  let catchingUp: Promise<void> | null = null;
  let isAskedAgain = false;

  function take(signal: Signal): void {
    const { admit, next } = admitCallSignal(filter, signal.seq);
    filter = next;
    if (admit) deliver(signal);
  }

  async function fetchMissed(): Promise<void> {
    for (let failures = 0; ; failures += 1) {
      try {
        const missed = await pauses.within(FETCH_LIMIT_MS, fetchAfter(filter.lastSeq));
        missed.forEach(take);
        return;
      } catch {
        if (pauses.ended) return;
        await pauses.wait(RETRY_MS[failures] ?? 4000);
      }
    }
  }

  async function run(): Promise<void> {
    do {
      isAskedAgain = false;
      await fetchMissed();
    } while (isAskedAgain && !pauses.ended);
    if (pauses.ended) return;
    behind = false;
    catchingUp = null;
    const waiting = held;
    held = [];
    waiting.forEach(take);
  }

  return {
    receive(signal) {
      if (behind) held.push(signal);
      else take(signal);
    },
    catchUp() {
      // What is being fetched may have been asked for before the newest signal came.
      if (catchingUp) isAskedAgain = true;
      behind = true;
      return (catchingUp ??= run());
    },
  };
}
