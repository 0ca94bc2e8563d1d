import type { ChatCall } from "../call-records";
import type { PendingCallAnswer } from "../call-rules";
import { isUnderWay } from "../call-state";
import type { CallCore } from "./call-core";
import { STARTING } from "./call-outside-app";
import type { CallEnding } from "./end-call";
import { createPauses, insist } from "./pauses";
import type { ServerNews } from "./server-news";

export type CallSync = {
  /**
   * Asks the server for the member's call and follows it, for whatever the event stream has missed. It never fails.
   */
  sync(): Promise<void>;
  /** Whoever asked has gone. */
  stopAsking(): void;
};

export function createCallSync(
  core: CallCore,
  ending: CallEnding,
  news: ServerNews,
  pendingAnswer: PendingCallAnswer,
): CallSync {
  const { phone, mark } = core.services;
  let running: Promise<void> | null = null;
  let isAskedAgain = false;
  let pauses = createPauses();

  const heldCallId = () => {
    const { call, phase } = core.view.get().state;
    return call && isUnderWay(phase) ? call.id : null;
  };

  function follow(call: ChatCall): void {
    const { state, selfId } = core.view.get();
    const held = heldCallId();
    if (held !== null && held !== call.id) return;
    const isAccepted = call.status === "accepted";
    const isUnconfirmed = state.callIsPreview && state.phase === "incoming" && !state.answeringHere;
    // Without its mark a running call belongs to another phone of the member.
    const former = mark.get();
    const wasHeldHere = held === null && !state.startedHere && former?.callId === call.id;
    if (wasHeldHere || (isUnconfirmed && !isAccepted)) {
      core.dispatch({ type: "restore", call, selfId });
      if (wasHeldHere && former.muted) core.dispatch({ type: "toggle-mute" });
      if (wasHeldHere && former.cameraOff) core.dispatch({ type: "toggle-camera" });
    } else if (isAccepted) news.accepted(call);
    else if (held === null) news.ringing(call);
  }

  async function ask(): Promise<void> {
    const member = core.member();
    if (!member) return;
    const heldBefore = heldCallId();
    const hadPendingAnswer = pendingAnswer.hasPending();
    const askedAt = performance.now();
    // On a weak connection a request hangs for longer than the other side waits.
    const { call } = await insist(pauses, member.server.active);
    if (core.member() !== member) return;

    const isOver = call !== null && ending.isOver(call.id);
    if (isOver) ending.sendAgain(call.id);
    else if (call) follow(call);
    else if (heldBefore !== null) ending.noteGone(heldBefore);
    // The call that was answered outside the app rings no more.
    if (hadPendingAnswer) pendingAnswer.clear();
    const onServer = isOver ? null : (call?.id ?? null);
    phone.reconcileNativeConnections(onServer, heldCallId() ?? STARTING, performance.now() - askedAt);
  }

  async function run(): Promise<void> {
    do {
      isAskedAgain = false;
      await ask().catch(() => undefined);
    } while (isAskedAgain);
    running = null;
  }

  return {
    sync() {
      // What is being asked may have been sent before the latest change.
      if (running) isAskedAgain = true;
      return (running ??= run());
    },
    stopAsking() {
      isAskedAgain = false;
      pauses.end();
      pauses = createPauses();
    },
  };
}
