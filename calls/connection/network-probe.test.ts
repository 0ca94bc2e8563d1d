/*
 * Checks the probe plan, its summary and the runs against fake connections and a fake clock. The
 * test plays the network: it starts a run, moves the time on, which also lets waiting promises
 * continue, and then calls the handlers of the connection opened last. Most runs end with a check
 * that no connection, timer or live track is left over.
 */
import { fakeWebRtc, type FakeConnection } from "./fake-webrtc";
import { buildProbePlan, formatSummary, type ProbeStep } from "./network-probe";
import { runAnswererProbe, runLoopback, runStep } from "./network-probe-runs";

// Jest moves this call above the imports, so the factory has to load the fake by itself. It gets
// the same module as the import, and with it the same `fakeWebRtc`.
jest.mock("@/platform/webrtc", () => require("./fake-webrtc"));

const signIn = { username: "anna", credential: "secret" };

// "turn:a" comes before "turn:b" and so wins the plain relay way. "http:a" fits no way, and the
// servers of the second entry stay without a sign-in because it has none.
test("the plan takes the first server of each way, in a fixed order", () => {
  const plan = buildProbePlan([
    { urls: ["turns:a?transport=tcp", "http:a", "turn:a"], ...signIn },
    { urls: ["turn:b", "turn:b?transport=TCP", "stun:b"] },
  ]);
  expect(plan.map(({ transport, servers }) => [transport, servers])).toEqual([
    ["stun", [{ urls: ["stun:b"] }]],
    ["relay-udp", [{ urls: ["turn:a"], ...signIn }]],
    ["relay-tcp", [{ urls: ["turn:b?transport=TCP"] }]],
    ["relay-tls", [{ urls: ["turns:a?transport=tcp"], ...signIn }]],
  ]);
  expect(buildProbePlan([])).toEqual([]);
});

// The places are stun, relay over udp, tcp and tls, then the loopback. A dash stands for a way
// that wasn't tried or is still pending.
test("the summary has a word for each way and for the loopback", () => {
  expect(formatSummary([{ transport: "stun", outcome: "ok", ms: 40 }], "fail")).toBe("да | — | — | — | нет");
  expect(formatSummary([{ transport: "relay-tls", outcome: "fail", ms: null }], "pending")).toBe(
    "— | — | — | нет | —",
  );
});

describe("runs", () => {
  beforeEach(() => {
    jest.useFakeTimers();
    // New arrays go into the same object, so the code under test and `liveTracks` both see them
    // empty.
    Object.assign(fakeWebRtc, { connections: [], tracks: [] });
  });
  // The last one opened: the answerer in an answerer probe, and the side that receives the offer
  // in a loopback.
  const connection = () => fakeWebRtc.connections.at(-1) as FakeConnection;
  const found = (type: string) => ({
    candidate: `candidate:1 1 udp 1 192.0.2.5 5000 typ ${type}`,
    sdpMid: "0",
    sdpMLineIndex: 0,
  });
  // The timer count also catches a time limit that was not cleared.
  const allClosed = () =>
    fakeWebRtc.connections.every(({ connectionState }) => connectionState === "closed") &&
    jest.getTimerCount() === 0;

  const [relay] = buildProbePlan([{ urls: ["turn:a"], ...signIn }]) as [ProbeStep];

  test.each([
    ["the candidate that proves it", ["host", "relay"], { outcome: "ok", ms: 100 }],
    ["only others", ["host", null], { outcome: "fail", ms: null }],
    ["no answer for 8 s", ["host"], { outcome: "fail", ms: null }],
  ] as const)("a step with %s", async (_, types, result) => {
    const run = runStep(relay);
    await jest.advanceTimersByTimeAsync(100);
    expect(connection().configuration.iceTransportPolicy).toBe("relay");
    for (const type of types) connection().events.onCandidate?.(type && found(type));
    // Together with the first 100 ms this makes 8000, exactly the limit of a step, so the row that
    // gets no further news fails here.
    await jest.advanceTimersByTimeAsync(7900);
    await expect(run).resolves.toEqual({ transport: "relay-udp", ...result });
    expect(allClosed()).toBe(true);
  });

  test("without a relay there is no way through it", async () => {
    await expect(runLoopback([{ urls: ["stun:a"] }])).resolves.toBe("fail");
    // The run gives up before it opens anything.
    expect(fakeWebRtc.connections).toEqual([]);
  });

  test("a broken agreement ends the loopback at once", async () => {
    const run = runLoopback([{ urls: ["turn:a"] }]);
    // In time, because the run opens both connections before its first wait. The failure hits the
    // side that is about to take the offer, and no time has to pass for the result.
    connection().next.setRemoteDescription = Promise.reject(new Error("broken"));
    await expect(run).resolves.toBe("fail");
    expect(allClosed()).toBe(true);
  });

  test("the answering side tells each kind of way once, and how long it took", async () => {
    const options = { addLocalTrackFirst: true, applyRemoteCandidateBeforeAnswer: true };
    // The unreachable candidate is a fixed text, so the run doesn't poll for one that the fake
    // would never find.
    const run = runAnswererProbe([], { ...options, useUnreachableEarlyCandidate: true });
    await jest.advanceTimersByTimeAsync(50);
    const { log, sent, events } = connection();
    expect(sent).toHaveLength(1);
    // The first entry is left out because it holds the generated name of the offer.
    expect(log.slice(1)).toEqual([
      "candidate:1 1 udp 2130706431 192.0.2.1 54321 typ host",
      "createAnswer",
      "setLocalDescription",
    ]);
    // The second "host" must not show up again in the result, and the null after the loop ends the
    // run at 50 ms.
    for (const type of ["host", "srflx", "host"]) events.onCandidate?.(found(type));
    events.onCandidate?.(null);
    await expect(run).resolves.toEqual({ candidateTypes: ["host", "srflx"], ms: 50, timedOut: false });
    expect([allClosed(), fakeWebRtc.liveTracks()]).toEqual([true, []]);
  });

  test("who leaves takes the microphone along", async () => {
    const left = new AbortController();
    const run = runAnswererProbe([], { addLocalTrackFirst: true }, left.signal);
    await jest.advanceTimersByTimeAsync(50);
    expect(fakeWebRtc.liveTracks()).toHaveLength(1);
    left.abort();
    // An abort is reported like a timeout, though only 50 ms have passed.
    await expect(run).resolves.toMatchObject({ timedOut: true });
    expect([allClosed(), fakeWebRtc.liveTracks()]).toEqual([true, []]);
  });
});
