import type { CallSignal } from "../call-records";
import type { Pauses } from "../engine/pauses";
import { sendWithRetry, SignalSendQueue, SIGNAL_SEND_RETRY_DELAYS_MS } from "./signalling";

import { randomUuid } from "@/platform/crypto";
import { isRefusal } from "@/shell/api/refusal";

/** An offer lost in a lift or a tunnel would cost the call, so it is tried until the way out. */
const RETRY_DELAYS_MS = [...SIGNAL_SEND_RETRY_DELAYS_MS, 2000, 4000, 8000];
const SEND_LIMIT_MS = 6000;

/** Sends signals one after the other, in the order in which they were given. */
export function createSignalOutbox(
  post: (signal: CallSignal, clientSignalId: string) => Promise<unknown>,
  pauses: Pauses,
): (signal: CallSignal) => void {
  const queue = new SignalSendQueue();
  return (signal) => {
    // The same on every attempt: the server takes it once.
    const id = randomUuid();
    const send = async () => {
      if (pauses.ended) return;
      await pauses.within(SEND_LIMIT_MS, post(signal, id)).catch((error: unknown) => {
        if (!isRefusal(error)) throw error;
      });
    };
    void queue.enqueue(() => sendWithRetry(send, RETRY_DELAYS_MS, pauses.wait));
  };
}
