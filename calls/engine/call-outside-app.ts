import { buildLaunchPreviewCall, type PendingCallAnswer } from "../call-rules";
import { companionOf, isTalking, isUnderWay, type ChatCallPhase } from "../call-state";
import type { CallCore } from "./call-core";
import type { CallEnding } from "./end-call";
import { nativeEndReason } from "./server-news";

import type { LaunchCall } from "@/platform/calls-native";

/** Stands outside the app for a call that the server still has to make. */
export const STARTING = "starting";

const warn = (error: unknown) => console.warn("[calls]", error);

type Operations = { accept(): unknown; sync(): unknown; pendingAnswer: PendingCallAnswer };

/** Follows what the member does with a call outside the app. The result starts listening, its own result ends it. */
export function createNativeCallActions(
  core: CallCore,
  ending: CallEnding,
  { accept, sync, pendingAnswer }: Operations,
): () => () => void {
  const { phone } = core.services;
  let launchCall: LaunchCall | null = null;

  function heldCall(callId: string) {
    const { call, phase } = core.view.get().state;
    return call?.id === callId && isUnderWay(phase) ? { phase } : null;
  }

  function answer(callId: string): void {
    const { call, phase } = core.view.get().state;
    console.warn("[calls] native onAnswer получен", { callId, phase, known: call?.id ?? null });
    const held = heldCall(callId);
    if (held?.phase === "incoming") return void accept();
    if (held) return;
    pendingAnswer.request(callId);
    core.refresh();
    void sync();
  }

  /** A call that came by push may be known to the phone only. */
  function end(callId: string, tellServer: (callId: string) => Promise<boolean>): void {
    const isStart = callId === STARTING;
    if (isStart && core.view.get().state.phase === "idle") return core.dispatch({ type: "reset" });
    if (isStart || heldCall(callId)) return void ending.hangUp("hangup");
    pendingAnswer.consume(callId);
    if (ending.isOver(callId)) return;
    void ending.tell(callId, async () => {
      if (!(await tellServer(callId))) throw new Error("The server was not told");
    });
  }

  /** Shown at once: the server's word may take a while on a weak connection. */
  core.react(() => {
    const { selfId, state } = core.view.get();
    if (selfId !== "" && launchCall) {
      const preview = buildLaunchPreviewCall(launchCall, selfId);
      launchCall = null;
      if (preview) core.dispatch({ type: "preview", call: preview });
    }
    if (state.phase === "incoming" && state.call && pendingAnswer.consume(state.call.id)) void accept();
  });

  return () => {
    const launch = phone.consumeLaunchCall();
    if (launch?.action === "answer") pendingAnswer.request(launch.callId);
    else launchCall = launch;
    return phone.subscribeToNativeCallEvents({
      onAnswer: answer,
      onDecline: (callId) => end(callId, phone.declineCallInBackground),
      onEnd: (callId) => end(callId, phone.hangupCallInBackground),
    });
  };
}

/** Tells the phone of the call, so that it shows it outside the app and lets it go on there. */
export function mirrorCallOutsideApp(core: CallCore): void {
  const { phone } = core.services;
  let callId: string | null = null;
  let told = new Set<ChatCallPhase>();

  /** Called when the call went without an end here: answered on another phone, or signed out. */
  function clearFormer(formerId: string): void {
    const hasRungOnly = told.has("incoming") && !told.has("active");
    phone.clearNativeCall(formerId, hasRungOnly ? "answered_elsewhere" : "ended").catch(warn);
  }

  core.react(() => {
    const { state, selfId } = core.view.get();
    const { phase, call, endedStatus, answeringHere } = state;
    if (callId !== (call?.id ?? null)) {
      if (callId !== null && !told.has("ended")) clearFormer(callId);
      callId = call?.id ?? null;
      told = new Set();
    }
    // A call connects from the press on: that ends the ringing, and a phone that has been put away meanwhile would
    // grant no microphone any more.
    const step = phase === "incoming" && answeringHere ? "connecting" : phase;
    if (!call || told.has(step)) return;
    told.add(step);
    const { id, kind } = call;
    const { name } = companionOf(call, selfId);
    if (step === "outgoing") phone.placeOutgoingCall(id, name, kind).catch(warn);
    if (isTalking(step)) phone.startOngoingCall(id, name, kind).catch(warn);
    if (step === "ended") phone.clearNativeCall(id, nativeEndReason(endedStatus)).catch(warn);
  });
  holdStart(core);
}

/** The phone may be put away at once: without a call outside the app, its timers and its microphone would be gone. */
function holdStart(core: CallCore): void {
  const { phone } = core.services;
  let isHeld = false;
  core.react(() => {
    const { phase, startedHere } = core.view.get().state;
    const isStarting = phase === "idle" && startedHere;
    if (isStarting === isHeld) return;
    isHeld = isStarting;
    if (isStarting) phone.placeOutgoingCall(STARTING, "", "audio").catch(warn);
    else phone.clearNativeCall(STARTING, "ended").catch(warn);
  });
}
