/*
 * Feeds push messages to the background handler and watches whether the phone is told to show,
 * clear or decline a call. Parsing, the busy rule and the call memory run for real, while the
 * platform, the sign-in and the decline request are mocked. The call memory is shared by the push
 * tests and isn't reset between them, so each of those tests needs call ids of its own. The later
 * tests check the parser, the busy rule and a separate tracker directly.
 */
import { backgroundCallPushHandler } from "./background-push-handler";
import { shouldDeclineAsBusy } from "./busy-rule";
import { CallLifecycleTracker } from "./call-lifecycle-tracker";
import { parseCallPush } from "./call-push";
import { declineCallHeadlessTask } from "./call-tasks";

import type { CallConflictState } from "@/platform/calls-native";
import { handleBackgroundPushes } from "@/platform/push-messaging";

/**
 * Read anew at each call of the mocks, so a test can change the phase or the conflict between two
 * pushes.
 */
const mockApp = {
  phase: "background",
  conflict: { systemBusy: false, hasOwnCall: false } as CallConflictState,
};
const mockShow = jest.fn();
const mockClear = jest.fn();
const mockDecline = jest.fn();
jest.mock("@/platform/app-state", () => ({ currentAppPhase: () => mockApp.phase }));
jest.mock("@/platform/push-messaging", () => ({ handleBackgroundPushes: jest.fn() }));
jest.mock("@/platform/calls-native", () => ({
  hasSystemCallInterface: () => true,
  // With no connection listed, no call counts as answered on this phone, so an end with
  // "answered_elsewhere" is carried out.
  listNativeConnections: () => [],
  getCallConflictState: () => mockApp.conflict,
  showIncomingCall: async (call: unknown) => void mockShow(call),
  clearNativeCall: async (callId: string, reason: string) => void mockClear(callId, reason),
}));
jest.mock("@/shell/session/token-authority", () => ({
  tokenAuthority: { getAccessToken: async () => "token" },
}));
jest.mock("./background-call-actions", () => ({
  declineCallInBackground: async (callId: string) => void mockDecline(callId),
}));

const incoming = (callId: string, fields: Record<string, unknown> = {}) => ({
  type: "call.incoming",
  callId,
  conversationId: "c1",
  kind: "audio",
  callerName: "Мария",
  expiresAt: new Date(Date.now() + 45_000).toISOString(),
  ...fields,
});
const push = (data: Record<string, unknown>) => backgroundCallPushHandler({ data });

// Registration happens once, while the module loads, so it has to be checked before the first
// clearAllMocks() wipes the record.
beforeAll(() => expect(handleBackgroundPushes).toHaveBeenCalledWith(backgroundCallPushHandler));
beforeEach(() => {
  jest.clearAllMocks();
  mockApp.phase = "background";
  mockApp.conflict = { systemBusy: false, hasOwnCall: false };
});

test("a call rings once and stops with its end", async () => {
  await push(incoming("1"));
  await push(incoming("1"));
  expect(mockShow.mock.calls).toEqual([
    [{ callId: "1", callerName: "Мария", kind: "audio", avatarUrl: null }],
  ]);
  await push({ type: "call.ended", callId: "1", reason: "answered_elsewhere" });
  await push({ type: "call.ended", callId: "1", reason: "missed" });
  // Call 2 never rang, yet its end is passed on; a reason outside the known list becomes "ended".
  await push({ type: "call.ended", callId: "2", reason: "novel" });
  expect(mockClear.mock.calls).toEqual([
    ["1", "answered_elsewhere"],
    ["2", "ended"],
  ]);
  // The end of call 2 is remembered, so its late announcement stays silent and the count remains
  // at the one ring of call 1.
  await push(incoming("2"));
  expect(mockShow).toHaveBeenCalledTimes(1);
});

test("a call that ends while the phone looks for the sign-in doesn't ring", async () => {
  // The first push marks the call as ringing and then waits for the token. The second marks it as
  // ended during that wait, and the check after the wait finds it no longer ringing.
  await Promise.all([push(incoming("5")), push({ type: "call.ended", callId: "5", reason: "cancelled" })]);
  expect(mockShow).not.toHaveBeenCalled();
});

test("no call rings outside an app in front, nor after its time", async () => {
  // A call whose expiry equals the current time is already over, and an unreadable time counts as
  // past.
  await push(incoming("3", { expiresAt: new Date().toISOString() }));
  await push(incoming("3", { expiresAt: "soon" }));
  mockApp.phase = "active";
  await push(incoming("3"));
  expect(mockShow).not.toHaveBeenCalled();
  mockApp.phase = "background";
  // Rings only because the three pushes before it left no mark; had one of them entered the call
  // in the memory, this one would be a duplicate.
  await push(incoming("3"));
  expect(mockShow).toHaveBeenCalledTimes(1);
});

test("a busy phone declines once instead of ringing", async () => {
  const warn = jest.spyOn(console, "warn").mockImplementation();
  mockApp.conflict = { systemBusy: true, hasOwnCall: false };
  await push(incoming("4"));
  // The call is marked before the busy check, so the repeated push ends as a duplicate and sends
  // no second decline.
  await push(incoming("4"));
  expect(mockDecline.mock.calls).toEqual([["4"]]);
  expect(mockShow).not.toHaveBeenCalled();
  warn.mockRestore();
});

test("a background task without a call does nothing", async () => {
  // Payloads come in as unknown: a missing, empty or non-text id must end quietly without a
  // request.
  for (const payload of [undefined, {}, { callId: "" }, { callId: 7 }])
    await declineCallHeadlessTask(payload);
  expect(mockDecline).not.toHaveBeenCalled();
  await declineCallHeadlessTask({ callId: "7" });
  expect(mockDecline).toHaveBeenCalledWith("7");
});

test.each([
  { kind: "film" },
  { callerName: "" },
  { conversationId: undefined },
  { expiresAt: 5 },
  { callId: "" },
  { type: "message" },
])("a push with %j is no call", (fields) => {
  expect(parseCallPush(incoming("1", fields))).toBeNull();
});

test("a push of another kind is no call", () => {
  expect([undefined, null, "call.ended", {}].map(parseCallPush)).toEqual([null, null, null, null]);
  // An empty avatar address is no reason to drop the call; it just becomes null, unlike the
  // required fields above.
  expect(parseCallPush(incoming("1", { callerAvatarUrl: "" }))).toMatchObject({ callerAvatarUrl: null });
});

/**
 * The flag stays true in each of these, so a result of false shows that the list outweighs it.
 */
const own = (state: string, ageMs: number) => ({
  systemBusy: false,
  hasOwnCall: true,
  ownCalls: [{ state, ageMs }],
});
// The limit is inclusive: a ring of 59 999 ms still makes the phone busy, one of 60 000 no longer
// does, while an active call counts even after an hour.
test.each<[CallConflictState, boolean]>([
  [{ systemBusy: true, hasOwnCall: false, ownCalls: [] }, true],
  [{ systemBusy: false, hasOwnCall: true, ownCalls: [] }, false],
  [{ systemBusy: false, hasOwnCall: true }, true],
  [own("ringing", 59_999), true],
  [own("ringing", 60_000), false],
  [own("active", 3_600_000), true],
  [own("disconnected", 1), false],
])("%j: busy is %s", (conflict, busy) => {
  expect(shouldDeclineAsBusy(conflict)).toBe(busy);
});

test("a call is remembered for five minutes", () => {
  const tracker = new CallLifecycleTracker();
  expect(tracker.handleIncoming("1", 0)).toBe("ring");
  expect(tracker.isRinging("1", 300_000)).toBe(true);
  // A duplicate doesn't renew the time: the age still runs from 0, so at 300 001 it exceeds the
  // 300 000 limit and the call rings again.
  expect(tracker.handleIncoming("1", 300_000)).toBe("duplicate");
  expect(tracker.handleIncoming("1", 300_001)).toBe("ring");
});
