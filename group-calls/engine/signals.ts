import type { GroupSignal } from "../group-call-records";
import type { GroupCallCore } from "./group-call-core";
import type { GroupCallStay } from "./group-stay";
import type { AnswerPeer } from "./peers";

import { createSignalInbox, type SignalInbox } from "@/calls/connection/signal-inbox";
import { readMediaSignal } from "@/calls/connection/signalling";
import { during } from "@/calls/engine/engine-core";

export type GroupSignals = {
  /** From the event stream. */
  receive(callId: string, signal: GroupSignal): void;
  /** Fetches what the event stream may have missed. */
  catchUp(): void;
};

const RECORD_LIMIT_MS = 3000;

/**
 * Hands the signals of the others to their connections. Whoever joined while the member was still joining has made
 * the offer by then: so every stay begins with all signals that the server has.
 */
export function takeSignals(core: GroupCallCore, answer: AnswerPeer): GroupSignals {
  let inbox: SignalInbox<GroupSignal> | null = null;

  function deliver(stay: GroupCallStay, { fromUserId, signal }: GroupSignal): void {
    const media = readMediaSignal(signal);
    if (media) return noteVideo(fromUserId, media.video);
    const isOffer = signal.kind === "sdp" && signal.sdp.type === "offer";
    const peer = stay.peers.get(fromUserId) ?? (isOffer ? answer(stay, fromUserId) : null);
    peer?.link
      .handleSignal(signal)
      .catch((error: unknown) => console.warn("[group-calls] handleSignal завершился с ошибкой", error));
  }

  function noteVideo(userId: string, isOn: boolean): void {
    const { remoteVideoOff } = core.view.get();
    if (remoteVideoOff[userId] === !isOn) return;
    core.change({ remoteVideoOff: { ...remoteVideoOff, [userId]: !isOn } });
  }

  async function fetchAfter(stay: GroupCallStay, seq: number): Promise<readonly GroupSignal[]> {
    const { pauses, member, callId, answer: record } = stay;
    if (record) await pauses.within(RECORD_LIMIT_MS, record).catch(() => undefined);
    return callId === null ? [] : (await member.server.signals(callId, seq)).signals;
  }

  during(
    core,
    () => (core.view.get().state.phase === "active" ? core.stay() : null),
    (stay) => {
      inbox = createSignalInbox<GroupSignal>({
        lastSeq: 0,
        isBehind: true,
        pauses: stay.pauses,
        fetchAfter: (seq) => fetchAfter(stay, seq),
        deliver: (signal) => deliver(stay, signal),
      });
      void inbox.catchUp();
      return () => (inbox = null);
    },
  );

  return {
    receive(callId, signal) {
      if (callId === core.stay()?.callId) inbox?.receive(signal);
    },
    catchUp: () => void inbox?.catchUp(),
  };
}
