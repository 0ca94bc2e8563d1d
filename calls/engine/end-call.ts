import { readCallEvent, type ChatCallStatus } from "../call-records";
import { isUnderWay, type ChatCallPhase } from "../call-state";
import type { CallEndBody } from "../calls-api";
import { sendWithRetry } from "../connection/signalling";
import { callLifecycleTracker } from "../outside-app/call-lifecycle-tracker";
import type { CallCore } from "./call-core";
import { createPauses } from "./pauses";

import { isRefusal } from "@/shell/api/refusal";

export type CallEnding = {
  /** Ends, cancels or declines the call, whichever the moment asks for. Done when the server knows. */
  hangUp(reason: "hangup" | "network", error?: string): Promise<void>;
  /** For an answer that came to nothing. */
  decline(error: string): Promise<void>;
  /** For a call that rang for longer than the server lets it. */
  giveUp(): Promise<void>;
  /** For a call that the server made although nobody waits for it here any more. */
  abandon(callId: string): Promise<void>;
  /** Repeats the request until it gets through. The call is over for this device. */
  tell(callId: string, request: () => Promise<unknown>): Promise<void>;
  /** The server has no such call any more. */
  noteGone(callId: string): void;
  /** The call is over for this device: nothing that comes late may bring it back. */
  isOver(callId: string): boolean;
  markOver(callId: string): void;
  /** Repeats an end that didn't get through. One that did stays as it is: the member may talk on another phone. */
  sendAgain(callId: string): void;
  /** Tries once more what hasn't got through yet: until then the server refuses another call. */
  deliver(): Promise<void>;
  /** Leaves nothing for the next member. */
  forget(): void;
};

/** An unheard end leaves the other phone ringing, or waiting in silence. */
const RETRY_DELAYS_MS = [300, 900, 2000, 4000, 8000, 15_000];

function localStatus(phase: ChatCallPhase, reason: "hangup" | "network"): ChatCallStatus {
  if (phase === "incoming") return "declined";
  if (phase === "outgoing") return "cancelled";
  return reason === "network" ? "failed" : "ended";
}

export function createCallEnding(core: CallCore): CallEnding {
  const over = new Set<string>();
  const unsent = new Map<string, () => Promise<unknown>>();
  let pauses = createPauses();

  async function attempt(callId: string, request: () => Promise<unknown>): Promise<void> {
    if (unsent.get(callId) !== request) return;
    await request().catch((error: unknown) => {
      if (!isRefusal(error)) throw error;
    });
    unsent.delete(callId);
  }

  function markOver(callId: string): void {
    over.add(callId);
    // A push that is still on its way must not make the phone ring for it.
    callLifecycleTracker.handleEnded(callId);
  }

  async function tell(callId: string, request: () => Promise<unknown>): Promise<void> {
    markOver(callId);
    unsent.set(callId, request);
    await sendWithRetry(() => attempt(callId, request), RETRY_DELAYS_MS, pauses.wait);
  }

  function endHere(callId: string, status: ChatCallStatus, error?: string): void {
    markOver(callId);
    core.dispatch({ type: "local-ended", status, error });
  }

  /** Whether a call whose end was missed had been given up, declined or cut off, only the history tells. */
  async function learnOutcome(callId: string): Promise<void> {
    const server = core.member()?.server;
    const calls = await server?.history().catch(() => null);
    const call = calls?.find(({ id }) => id === callId);
    const event = call && readCallEvent({ type: "call.ended", call });
    if (event) core.dispatch({ type: "stream", event, selfId: core.view.get().selfId });
  }

  const tellEnd = async (callId: string, body: CallEndBody) => {
    const server = core.member()?.server;
    if (server) await tell(callId, () => server.end(callId, body));
  };
  const tellDecline = async (callId: string) => {
    const server = core.member()?.server;
    if (server) await tell(callId, () => server.decline(callId));
  };

  return {
    async hangUp(reason, error) {
      const { state, relayed } = core.view.get();
      const { call, phase } = state;
      if (!call || !isUnderWay(phase)) return;
      const status = localStatus(phase, reason);
      // Where the member may be talking on another phone, only a refusal leaves that talk alone.
      const isOurs = phase === "active" || (phase !== "incoming" && core.line()?.isOurs !== false);
      console.warn("[calls] hangUpWith", { callId: call.id, phase, reason, status });
      endHere(call.id, status, error);
      if (!isOurs) await tellDecline(call.id);
      else await tellEnd(call.id, relayed === null ? { reason } : { reason, relayed });
    },
    async decline(error) {
      const { call } = core.view.get().state;
      if (!call) return;
      endHere(call.id, "declined", error);
      await tellDecline(call.id);
    },
    async giveUp() {
      const { call, phase } = core.view.get().state;
      if (!call) return;
      endHere(call.id, "missed");
      if (phase === "outgoing") await tellEnd(call.id, { reason: "network" });
    },
    async abandon(callId) {
      if (!over.has(callId)) await tellEnd(callId, { reason: "hangup" });
    },
    tell,
    noteGone(callId) {
      if (core.view.get().state.call?.id !== callId) return;
      endHere(callId, "ended");
      void learnOutcome(callId);
    },
    isOver: (callId) => over.has(callId),
    markOver,
    sendAgain(callId) {
      const request = unsent.get(callId);
      if (request) attempt(callId, request).catch(() => undefined);
    },
    async deliver() {
      await Promise.all(
        [...unsent].map(([callId, request]) => attempt(callId, request).catch(() => undefined)),
      );
    },
    forget() {
      over.clear();
      unsent.clear();
      pauses.end();
      pauses = createPauses();
    },
  };
}
