import type { CallEvent, ChatCall, ChatCallParty, ChatCallStatus } from "./call-records";

/** Where the one-to-one call of this phone stands. */
export type ChatCallPhase = "idle" | "incoming" | "outgoing" | "connecting" | "active" | "ended";

export type ChatCallState = {
  phase: ChatCallPhase;
  call: ChatCall | null;
  /** Built from what the phone's own call interface knew; the server has not confirmed the call yet. */
  callIsPreview: boolean;
  /** Placed from this device; true as soon as the member presses the button. */
  startedHere: boolean;
  answeringHere: boolean;
  /** The final status, shown in "ended". */
  endedStatus: ChatCallStatus | null;
  /** When sound first came through, by `performance.now()`; kept through reconnections. */
  connectedAt: number | null;
  reconnecting: boolean;
  muted: boolean;
  cameraOff: boolean;
  /** In "idle" why no call came about, in "ended" why it ended. */
  error: string | null;
};

export const IDLE_STATE: ChatCallState = {
  phase: "idle",
  call: null,
  callIsPreview: false,
  startedHere: false,
  answeringHere: false,
  endedStatus: null,
  connectedAt: null,
  reconnecting: false,
  muted: false,
  cameraOff: false,
  error: null,
};

export type ChatCallAction =
  | { type: "outgoing-starting" }
  | { type: "outgoing-started"; call: ChatCall }
  | { type: "preview"; call: ChatCall }
  | { type: "restore"; call: ChatCall; selfId: string }
  | { type: "stream"; event: CallEvent; selfId: string }
  | { type: "answering" }
  | { type: "accepting" }
  | { type: "connected"; at: number }
  | { type: "disconnected" }
  | { type: "toggle-mute" }
  | { type: "toggle-camera" }
  | { type: "local-ended"; status: ChatCallStatus; error?: string }
  | { type: "failed"; error: string }
  | { type: "reset" };

export type CallRole = "caller" | "callee";

export function roleIn({ call }: ChatCallState, selfId: string): CallRole | null {
  if (!call) return null;
  if (call.caller.id === selfId) return "caller";
  return call.callee.id === selfId ? "callee" : null;
}

/** Whom the member talks to. */
export function companionOf(call: ChatCall, selfId: string): ChatCallParty {
  return call.caller.id === selfId ? call.callee : call.caller;
}

/** Applies one step. A step that doesn't fit gives the same state object back. */
export function reduceCall(state: ChatCallState, action: ChatCallAction): ChatCallState {
  const { phase } = state;
  switch (action.type) {
    case "outgoing-starting":
      return phase === "idle" ? { ...IDLE_STATE, startedHere: true } : state;
    case "outgoing-started":
      return { ...IDLE_STATE, phase: "outgoing", call: action.call, startedHere: true };
    case "preview":
      return phase === "idle"
        ? { ...IDLE_STATE, phase: "incoming", call: action.call, callIsPreview: true }
        : state;
    case "restore":
      return restore(state, action.call, action.selfId);
    case "stream":
      return applyEvent(state, action.event, action.selfId);
    case "answering":
      return phase === "incoming" ? { ...state, answeringHere: true } : state;
    case "accepting":
      return phase === "incoming" ? { ...state, phase: "connecting", answeringHere: true } : state;
    case "connected":
      return isTalking(phase)
        ? { ...state, phase: "active", reconnecting: false, connectedAt: state.connectedAt ?? action.at }
        : state;
    case "disconnected":
      return phase === "active" ? { ...state, reconnecting: true } : state;
    case "toggle-mute":
      return { ...state, muted: !state.muted };
    case "toggle-camera":
      return { ...state, cameraOff: !state.cameraOff };
    case "local-ended":
      return isUnderWay(phase) ? end(state, action.status, action.error ?? null) : state;
    case "failed":
      return phase === "idle"
        ? { ...state, startedHere: false, error: action.error }
        : end(state, "failed", action.error);
    case "reset":
      return IDLE_STATE;
  }
}

/** Accepted, and not over yet. */
export function isTalking(phase: ChatCallPhase): boolean {
  return phase === "connecting" || phase === "active";
}

/** From the first ring to the last word. */
export function isUnderWay(phase: ChatCallPhase): boolean {
  return phase !== "idle" && phase !== "ended";
}

/** From the press that places or answers a call on: the microphone is its own. */
export function takesPart({ phase, startedHere, answeringHere }: ChatCallState): boolean {
  if (phase === "idle") return startedHere;
  return isUnderWay(phase) && (phase !== "incoming" || answeringHere);
}

function end(state: ChatCallState, status: ChatCallStatus, error: string | null): ChatCallState {
  return { ...state, phase: "ended", endedStatus: status, reconnecting: false, error };
}

function restore(state: ChatCallState, call: ChatCall, selfId: string): ChatCallState {
  if (call.status === "accepted") return { ...IDLE_STATE, phase: "connecting", call };
  if (call.status !== "ringing") return state;
  return { ...IDLE_STATE, phase: call.caller.id === selfId ? "outgoing" : "incoming", call };
}

function applyEvent(state: ChatCallState, event: CallEvent, selfId: string): ChatCallState {
  if (event.type === "call.signal") return state;
  const { phase } = state;
  const { call } = event;
  const isSame = state.call?.id === call.id;
  switch (event.type) {
    case "call.ringing":
      if (isUnderWay(phase)) return isSame ? { ...state, call } : state;
      if (call.callee.id === selfId) return { ...IDLE_STATE, phase: "incoming", call };
      // Unless a start is under way here, the member is calling from another device.
      return call.caller.id === selfId && phase === "idle" && state.startedHere
        ? { ...IDLE_STATE, phase: "outgoing", call, startedHere: true }
        : state;
    case "call.accepted":
      if (!isSame) return state;
      if (phase === "incoming" && !state.answeringHere) return IDLE_STATE;
      return { ...state, call, phase: phase === "incoming" || phase === "outgoing" ? "connecting" : phase };
    case "call.ended":
      if (!isSame) return state;
      return isUnderWay(phase)
        ? { ...end(state, call.status, state.error), call }
        : { ...state, call, endedStatus: call.status };
  }
}

/** What became of a call, in the words of the one who reads it. */
export function endedLabel(status: ChatCallStatus | null, role: CallRole | null): string {
  const isCaller = role === "caller";
  switch (status) {
    case "failed":
      return "Связь оборвалась";
    case "missed":
      return isCaller ? "Не ответили" : "Пропущенный звонок";
    case "declined":
      return isCaller ? "Собеседник отклонил звонок" : "Звонок отклонён";
    case "cancelled":
      return isCaller ? "Звонок отменён" : "Звонивший отменил вызов";
    default:
      return "Звонок завершён";
  }
}
