import type { GroupCall, GroupCallEvent } from "./group-call-records";

export type GroupCallPhase = "idle" | "joining" | "active" | "ended";
export type PeerState = "connecting" | "connected" | "reconnecting" | "failed";

export type GroupCallState = {
  phase: GroupCallPhase;
  /** The call that the member is in, or the one that ended. */
  call: GroupCall | null;
  peerStates: Readonly<Record<string, PeerState>>;
  /** Who speaks now. */
  speaking: readonly string[];
  muted: boolean;
  /** By `performance.now()`. */
  joinedAt: number | null;
  /** Why the call ended for the member. */
  error: string | null;
  /** Why the camera or the screen could not be shown. */
  actionError: string | null;
};

export const IDLE_GROUP_CALL_STATE: GroupCallState = {
  phase: "idle",
  call: null,
  peerStates: {},
  speaking: [],
  muted: false,
  joinedAt: null,
  error: null,
  actionError: null,
};

export type GroupCallAction =
  | { type: "joining" }
  | { type: "joined" | "restore"; call: GroupCall; at: number }
  | { type: "stream"; event: GroupCallEvent; selfId: string }
  | { type: "peer-state"; userId: string; state: PeerState }
  | { type: "speaking"; userIds: readonly string[] }
  | { type: "toggle-mute" }
  | { type: "muted"; muted: boolean }
  | { type: "left" }
  | { type: "failed" | "failed-action"; error: string }
  | { type: "clear-action-error" }
  | { type: "reset" };

/** Applies one step. A step that doesn't fit gives the same state object back. */
export function reduceGroupCall(state: GroupCallState, action: GroupCallAction): GroupCallState {
  const { phase } = state;
  switch (action.type) {
    case "joining":
      return phase === "active" ? state : { ...IDLE_GROUP_CALL_STATE, phase: "joining" };
    case "joined":
    case "restore":
      return {
        ...state,
        phase: "active",
        call: action.call,
        joinedAt: state.joinedAt ?? action.at,
        peerStates: action.type === "restore" ? {} : state.peerStates,
        error: null,
      };
    case "stream":
      return applyEvent(state, action.event, action.selfId);
    case "peer-state":
      if (phase !== "active" || state.peerStates[action.userId] === action.state) return state;
      return { ...state, peerStates: { ...state.peerStates, [action.userId]: action.state } };
    case "speaking":
      return isSameList(state.speaking, action.userIds) ? state : { ...state, speaking: action.userIds };
    case "toggle-mute":
      return { ...state, muted: !state.muted };
    case "muted":
      return state.muted === action.muted ? state : { ...state, muted: action.muted };
    case "left":
      return phase === "idle" ? state : { ...end(state), actionError: null };
    case "failed":
      return { ...end(state), error: action.error };
    case "failed-action":
      return { ...state, actionError: action.error };
    case "clear-action-error":
      return state.actionError === null ? state : { ...state, actionError: null };
    case "reset":
      return IDLE_GROUP_CALL_STATE;
  }
}

function applyEvent(state: GroupCallState, event: GroupCallEvent, selfId: string): GroupCallState {
  // While the member joins, nothing tells yet which of the conversation's calls it will be.
  if (!("call" in event) || state.call?.id !== event.call.id) return state;
  const { call } = event;
  if (event.type === "group-call.ended") return { ...end(state), call };
  if (state.phase !== "active") return state;
  const present = new Set(call.participants.map(({ user }) => user.id));
  if (!present.has(selfId)) return { ...end(state), call };
  return {
    ...state,
    call,
    peerStates: Object.fromEntries(Object.entries(state.peerStates).filter(([id]) => present.has(id))),
    speaking: state.speaking.filter((id) => present.has(id)),
  };
}

const end = (state: GroupCallState): GroupCallState => ({
  ...state,
  phase: "ended",
  peerStates: {},
  speaking: [],
});

const isSameList = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((id, index) => id === other[index]);

/** What stands under the name of somebody whom the member can't hear. */
export function peerStateLabel(state: PeerState | undefined): string | null {
  switch (state) {
    case "connecting":
      return "Соединяемся…";
    case "reconnecting":
      return "Связь пропала…";
    case "failed":
      return "Нет связи";
    default:
      return null;
  }
}

export const CALL_IS_OVER = "Звонок уже закончился";

export function joinBlockedReason(call: GroupCall | null): string | null {
  if (call?.status !== "live") return CALL_IS_OVER;
  const { participants, maxParticipants } = call;
  return participants.length >= maxParticipants ? `В звонке уже ${maxParticipants} человека` : null;
}
