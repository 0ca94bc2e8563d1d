import { fakeGroupCall } from "./fake-group-call";
import {
  IDLE_GROUP_CALL_STATE,
  joinBlockedReason,
  peerStateLabel,
  reduceGroupCall,
  type GroupCallAction,
  type GroupCallState,
} from "./group-call-state";
import { heartbeatDue, heartbeatLost } from "./heartbeat-rules";

const call = fakeGroupCall(["me", "anna", "boris"]);
const other = fakeGroupCall(["anna"], { id: "other" });
const over = fakeGroupCall([], { status: "ended" });

const idle = IDLE_GROUP_CALL_STATE;
const joining: GroupCallState = { ...idle, phase: "joining" };
const active: GroupCallState = {
  ...idle,
  phase: "active",
  call,
  joinedAt: 1000,
  peerStates: { anna: "connected", boris: "reconnecting" },
  speaking: ["anna", "boris"],
  muted: true,
  actionError: "Мест нет",
};
const ended: GroupCallState = { ...idle, phase: "ended", call, joinedAt: 1000, muted: true };

const told = (type: string, record = call): GroupCallAction => ({
  type: "stream",
  event: { type, call: record },
  selfId: "me",
});
const signal: GroupCallAction = {
  type: "stream",
  event: {
    type: "group-call.signal",
    callId: call.id,
    fromUserId: "anna",
    signal: { kind: "candidate", candidate: null },
  },
  selfId: "me",
};

const silent = { peerStates: {}, speaking: [] };
const steps: [string, GroupCallState, GroupCallAction, Partial<GroupCallState>][] = [
  ["a new call starts afresh", { ...ended, error: "Нет связи" }, { type: "joining" }, joining],
  [
    "the call stands",
    { ...joining, muted: true },
    { type: "joined", call, at: 5 },
    { phase: "active", call, joinedAt: 5 },
  ],
  [
    "its time goes on",
    active,
    { type: "joined", call, at: 5 },
    { joinedAt: 1000, peerStates: active.peerStates },
  ],
  [
    "a restored call has new connections",
    active,
    { type: "restore", call, at: 5 },
    { joinedAt: 1000, peerStates: {} },
  ],
  [
    "somebody has left",
    active,
    told("group-call.updated", fakeGroupCall(["me", "anna"])),
    { call: fakeGroupCall(["me", "anna"]), peerStates: { anna: "connected" }, speaking: ["anna"] },
  ],
  [
    "the member was put out",
    active,
    told("group-call.updated", fakeGroupCall(["anna"])),
    { phase: "ended", call: fakeGroupCall(["anna"]), ...silent },
  ],
  ["the call is over", active, told("group-call.ended", over), { phase: "ended", call: over, ...silent }],
  ["the call's end is told later", ended, told("group-call.ended", over), { phase: "ended", call: over }],
  [
    "a connection stands",
    active,
    { type: "peer-state", userId: "boris", state: "connected" },
    { peerStates: { anna: "connected", boris: "connected" } },
  ],
  [
    "others speak, in another order",
    active,
    { type: "speaking", userIds: ["boris", "anna"] },
    { speaking: ["boris", "anna"] },
  ],
  ["the microphone, in any phase", idle, { type: "toggle-mute" }, { muted: true }],
  [
    "the member has left",
    { ...active, error: "Нет связи" },
    { type: "left" },
    { phase: "ended", call, error: "Нет связи", actionError: null, ...silent },
  ],
  [
    "no call came about",
    idle,
    { type: "failed", error: "Нет связи" },
    { phase: "ended", error: "Нет связи" },
  ],
  [
    "a refusal",
    active,
    { type: "failed-action", error: "Нельзя" },
    { actionError: "Нельзя", phase: "active" },
  ],
  ["a refusal was read", active, { type: "clear-action-error" }, { actionError: null }],
  ["all is done", ended, { type: "reset" }, idle],
];

test.each(steps)("%s", (_, state, action, expected) => {
  expect(reduceGroupCall(state, action)).toEqual({ ...state, ...expected });
});

const misfits: [string, GroupCallState, GroupCallAction][] = [
  ["a press during a call", active, { type: "joining" }],
  ["a signal", active, signal],
  ["news of another call", active, told("group-call.updated", other)],
  ["the end of another call", active, told("group-call.ended", other)],
  ["the end of another call while joining", joining, told("group-call.ended", other)],
  ["the end of another call after a failure", { ...ended, call: null }, told("group-call.ended", other)],
  ["the end of a call in idle", idle, told("group-call.ended", over)],
  ["an update after the end", ended, told("group-call.updated")],
  ["a connection after the end", ended, { type: "peer-state", userId: "anna", state: "connected" }],
  ["the same connection", active, { type: "peer-state", userId: "anna", state: "connected" }],
  ["the same speakers", active, { type: "speaking", userIds: ["anna", "boris"] }],
  ["leaving nothing", idle, { type: "left" }],
  ["no refusal to clear", ended, { type: "clear-action-error" }],
];

test.each(misfits)("%s leaves the very same state", (_, state, action) => {
  expect(reduceGroupCall(state, action)).toBe(state);
});

test("why nobody can join", () => {
  expect(joinBlockedReason(fakeGroupCall(["a", "b", "c", "d"]))).toBe("В звонке уже 4 человека");
  expect(joinBlockedReason(call)).toBeNull();
  expect(joinBlockedReason(over)).toBe("Звонок уже закончился");
  expect(joinBlockedReason(null)).toBe("Звонок уже закончился");
});

test("what stands under a name", () => {
  const states = [undefined, "connecting", "connected", "reconnecting", "failed"] as const;
  expect(states.map(peerStateLabel)).toEqual([null, "Соединяемся…", null, "Связь пропала…", "Нет связи"]);
});

test("heartbeats keep a gap, unless they are forced, and three lost ones are too many", () => {
  expect([heartbeatDue(null, 5), heartbeatDue(1, 10_001), heartbeatDue(1, 10_000)]).toEqual([
    true,
    true,
    false,
  ]);
  expect(heartbeatDue(1, 2, true)).toBe(true);
  expect([2, 3, 4].map(heartbeatLost)).toEqual([false, true, true]);
});
