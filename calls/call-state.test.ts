/*
 * Table-driven checks of the call state machine: rows give a state, an action and what
 * `reduceCall` must make of them. The first table holds steps that change the state, the second
 * those that don't fit and must hand the same object back. Both are built from the small helpers
 * below, where "me" is this device's member and "one" is the call at hand, so an event about "two"
 * concerns a different call. The last tests cover the wording of a call's end and the reading of a
 * raw event.
 */
import { readCallEvent, type ChatCall, type ChatCallStatus } from "./call-records";
import {
  endedLabel,
  IDLE_STATE,
  reduceCall,
  type ChatCallAction,
  type ChatCallPhase,
  type ChatCallState,
} from "./call-state";

const party = (id: string) => ({ id, name: id, avatarUrl: null });
/**
 * Unless told otherwise the call comes from "other" and rings at "me". With "me" as `callerId` the
 * parties swap, so one of the two sides is "me" either way.
 */
const call = (id: string, status: ChatCallStatus = "ringing", callerId = "other"): ChatCall => ({
  id,
  conversationId: "room",
  kind: "audio",
  status,
  caller: party(callerId),
  callee: party(callerId === "me" ? "other" : "me"),
  createdAt: "2026-01-01T00:00:00.000Z",
  answeredAt: null,
  endedAt: null,
});
const selfId = "me";
/**
 * An idle state carries no call; in the other phases it is call "one", placed by "other" even when
 * the phase is "outgoing". `fields` are spread last and so win over both.
 */
const at = (phase: ChatCallPhase, fields: Partial<ChatCallState> = {}): ChatCallState => ({
  ...IDLE_STATE,
  phase,
  call: phase === "idle" ? null : call("one"),
  ...fields,
});
const event = (type: "call.ringing" | "call.accepted" | "call.ended", about: ChatCall): ChatCallAction => ({
  type: "stream",
  event: { type, call: about },
  selfId,
});
/**
 * The short time between the press and the server's reply: still "idle" and without a call, told
 * apart from rest by `startedHere` alone.
 */
const starting = at("idle", { startedHere: true });
/**
 * `startedHere` stays true after the end. The misfit with call "two" below relies on this: the
 * leftover flag must not let in a call placed from another device, which is why the reducer also
 * asks for "idle".
 */
const ended = at("ended", { endedStatus: "ended", startedHere: true });

/**
 * Name, state before, action, and the fields to be found afterwards. Rows that expect `IDLE_STATE`
 * or a state built with `at` check all the fields; the others check just those they name.
 */
const steps: [string, ChatCallState, ChatCallAction, Partial<ChatCallState>][] = [
  ["a start clears the last error", at("idle", { error: "x" }), { type: "outgoing-starting" }, starting],
  ["a start that fails", starting, { type: "failed", error: "x" }, { startedHere: false, error: "x" }],
  [
    "the own call may ring before its start has returned",
    starting,
    event("call.ringing", call("one", "ringing", "me")),
    { phase: "outgoing", startedHere: true },
  ],
  ["a call rings", at("idle"), event("call.ringing", call("one")), { phase: "incoming" }],
  [
    "a call rings while the last one's end is shown",
    ended,
    event("call.ringing", call("two")),
    at("incoming", { call: call("two") }),
  ],
  ["answered on another phone", at("incoming"), event("call.accepted", call("one", "accepted")), IDLE_STATE],
  [
    "answered here",
    at("incoming", { answeringHere: true }),
    event("call.accepted", call("one", "accepted")),
    { phase: "connecting" },
  ],
  [
    "the other side answers",
    at("outgoing"),
    event("call.accepted", call("one", "accepted")),
    { phase: "connecting" },
  ],
  ["connected", at("connecting"), { type: "connected", at: 5 }, { phase: "active", connectedAt: 5 }],
  ["interrupted", at("active"), { type: "disconnected" }, { phase: "active", reconnecting: true }],
  [
    "connected again: the time goes on",
    at("active", { connectedAt: 5, reconnecting: true }),
    { type: "connected", at: 9 },
    { connectedAt: 5, reconnecting: false },
  ],
  [
    "the server's word on how it ended counts",
    at("ended", { endedStatus: "ended" }),
    event("call.ended", call("one", "missed")),
    { phase: "ended", endedStatus: "missed" },
  ],
  [
    "ended with its reason",
    at("connecting", { reconnecting: true }),
    { type: "local-ended", status: "failed", error: "x" },
    { phase: "ended", endedStatus: "failed", reconnecting: false, error: "x" },
  ],
  [
    "taken up again",
    at("idle"),
    { type: "restore", call: call("one", "accepted"), selfId },
    { phase: "connecting" },
  ],
];

// `toMatchObject` lets fields pass that a row doesn't mention, so a step that must also clear
// something has to list it, as "ended with its reason" does with `reconnecting: false`.
test.each(steps)("%s", (_, state, action, expected) => {
  expect(reduceCall(state, action)).toMatchObject(expected);
});

const misfits: [string, ChatCallState, ChatCallAction][] = [
  ["a start during a call", at("active"), { type: "outgoing-starting" }],
  ["a second caller", at("active"), event("call.ringing", call("two"))],
  [
    "a call that the member places elsewhere",
    at("idle"),
    event("call.ringing", call("two", "ringing", "me")),
  ],
  ["the same, after a call from here", ended, event("call.ringing", call("two", "ringing", "me"))],
  ["somebody else's end", at("active"), event("call.ended", call("two", "ended"))],
  ["a call that is over already", at("idle"), { type: "restore", call: call("one", "declined"), selfId }],
  ["an end after the end", ended, { type: "local-ended", status: "failed" }],
  ["a connection that comes too late", ended, { type: "connected", at: 5 }],
];

// `toBe` compares identity: an equal copy would fail. Returning the very same object is how the
// reducer says that nothing happened.
test.each(misfits)("%s leaves everything as it is", (_, state, action) => {
  expect(reduceCall(state, action)).toBe(state);
});

// A null role reads like the callee's, and a null status falls through to the general "ended"
// text.
test("each side reads what became of the call in its own words", () => {
  expect(endedLabel("declined", "caller")).toBe("Собеседник отклонил звонок");
  expect(endedLabel("declined", "callee")).toBe("Звонок отклонён");
  expect(endedLabel("missed", null)).toBe("Пропущенный звонок");
  expect(endedLabel(null, "caller")).toBe("Звонок завершён");
});

// "interrupted" stands for a status unknown to the app. On "call.ended" it is read as "ended", so
// the call can still be closed; on "call.ringing" the whole event is refused with null.
test("a call is over whatever the server calls its end", () => {
  const about = { ...call("one"), status: "interrupted" };
  expect(readCallEvent({ type: "call.ended", call: about })).toMatchObject({ call: { status: "ended" } });
  expect(readCallEvent({ type: "call.ringing", call: about })).toBeNull();
});
