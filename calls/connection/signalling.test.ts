/*
 * Pins the rules by which signals are numbered, sent, retried and applied. Most are pure functions
 * checked through tables of cases; sending is checked with a stub that fails a set number of times
 * and a wait that only records its delays, so no real time passes.
 */
import type { ChatCallPhase } from "../call-state";
import {
  admitCallSignal,
  buildMediaSignal,
  decideSdpApply,
  ICE_RESTART_DEBOUNCE_MS,
  INITIAL_SIGNAL_SEQ_STATE,
  readMediaSignal,
  reconnectRestored,
  sendWithRetry,
  shouldAnnounceMedia,
  shouldCatchUpCallSignals,
  shouldRestartIceOnNetworkChange,
  SignalSendQueue,
} from "./signalling";

test("a signal is taken once, in rising order, and one without a number always", () => {
  let state = INITIAL_SIGNAL_SEQ_STATE;
  // After 5 the repeated 5 and the late 3 are refused. The signal without a number passes and
  // leaves the state at 5, so 6 still counts as new.
  const taken = [1, 5, 5, 3, undefined, 6].filter((seq) => {
    const { admit, next } = admitCallSignal(state, seq);
    state = next;
    return admit;
  });
  expect(taken).toEqual([1, 5, undefined, 6]);
  expect(state.lastSeq).toBe(6);
});

describe("sending", () => {
  function failing(times: number) {
    const waits: number[] = [];
    // The mock has already recorded the current call when this body runs: with `times` 2, calls
    // one and two throw and the third succeeds.
    const send = jest.fn(async () => {
      if (send.mock.calls.length <= times) throw new Error("no network");
    });
    return { send, waits, wait: async (ms: number) => void waits.push(ms) };
  }

  test.each([
    { failures: 0, sent: true, waits: [] },
    { failures: 2, sent: true, waits: [300, 900] },
    { failures: 3, sent: false, waits: [300, 900] },
  ])("$failures failures: sent is $sent", async ({ failures, sent, waits: expected }) => {
    const { send, waits, wait } = failing(failures);
    // Undefined selects the default delays, 300 and 900. Two delays allow three attempts, so a
    // third failure gives false instead of throwing.
    await expect(sendWithRetry(send, undefined, wait)).resolves.toBe(sent);
    expect(waits).toEqual(expected);
  });

  test("one at a time, in order, also behind one that failed", async () => {
    const queue = new SignalSendQueue();
    const log: string[] = [];
    const task =
      (name: string, fails = false) =>
      async () => {
        log.push(`${name} starts`);
        // Yields in the middle of the task. A queue that didn't wait would let the second task
        // start here, and the log would show the two interleaved.
        await Promise.resolve();
        log.push(`${name} ends`);
        if (fails) throw new Error(name);
        return name;
      };
    const first = queue.enqueue(task("offer", true));
    const second = queue.enqueue(task("candidate"));
    await expect(first).rejects.toThrow("offer");
    await expect(second).resolves.toBe("candidate");
    expect(log).toEqual(["offer starts", "offer ends", "candidate starts", "candidate ends"]);
  });
});

const now = 1_000_000;
const change = { phase: "active", role: "caller", from: "wifi", to: "cellular", last: null } as const;
// Each row changes one field of a case that does restart, so a false result comes from that field
// alone. The last two rows mark the edge of the pause: 4999 ms after a restart is too soon, 5000
// ms is enough.
test.each<[string, boolean, object]>([
  ["another network", true, {}],
  ["the same network", false, { to: "wifi" }],
  ["no network", false, { to: "none" }],
  ["back from none", true, { from: "none" }],
  ["the first report", false, { from: null }],
  ["the side that answers", false, { role: "callee" }],
  ["before the call is up", false, { phase: "connecting" }],
  ["soon after the last restart", false, { last: now - ICE_RESTART_DEBOUNCE_MS + 1 }],
  ["later", true, { last: now - ICE_RESTART_DEBOUNCE_MS }],
])("a new way is looked for: %s: %s", (_, expected, fields) => {
  const { phase, role, from, to, last } = { ...change, ...fields };
  expect(shouldRestartIceOnNetworkChange(phase, role, from, to, now, last)).toBe(expected);
});

test.each([
  ["offer", "stable", "apply"],
  ["offer", "have-remote-offer", "apply"],
  ["offer", "have-local-offer", "ignore-glare"],
  ["offer", "closed", "ignore-unexpected-state"],
  ["answer", "have-local-offer", "apply"],
  ["answer", "stable", "ignore-unexpected-state"],
] as const)("an %s in %s: %s", (type, state, decision) => {
  expect(decideSdpApply(type, state)).toBe(decision);
});

test("the camera's state is told first of all, on every change, and anew after a reconnection", () => {
  expect(readMediaSignal(buildMediaSignal(false))).toEqual({ video: false });
  expect(readMediaSignal({ kind: "candidate", candidate: null })).toBeNull();
  // Null differs from both values, so even a camera that is off gets announced once.
  expect([null, true, false].map((told) => shouldAnnounceMedia(told, false))).toEqual([true, true, false]);
  expect(reconnectRestored(true, false)).toBe(true);
  expect([reconnectRestored(true, true), reconnectRestored(false, false)]).toEqual([false, false]);
});

test("signals are fetched while a connection is needed", () => {
  const phases: ChatCallPhase[] = ["idle", "incoming", "outgoing", "connecting", "active", "ended"];
  expect(phases.filter(shouldCatchUpCallSignals)).toEqual(["connecting", "active"]);
});
