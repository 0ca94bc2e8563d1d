/*
 * Drives a real `CallSession` against a fake WebRTC layer and checks what it sends, reports and
 * leaves running. `open` creates a session and records its callbacks; tests then feed it signals
 * or turn the fake connection's state, and read the fake's log of steps. Slow or failing steps are
 * planted in `connection.next` before the action that runs into them. The fake is one object
 * shared by all tests, so it is reset before each, and time moves only when a test advances it.
 */
import type { CallSignal } from "../call-records";
import type { CallRole } from "../call-state";
import { CallSession } from "./call-session";
import { fakeWebRtc, type FakeConnection } from "./fake-webrtc";

import type { CallMediaStream } from "@/platform/webrtc-types";

// Jest lifts these mocks above the imports, so `CallSession` gets the fake when it loads. The
// factory has to `require` it, because the imported names are not yet available there.
jest.mock("@/platform/webrtc", () => require("./fake-webrtc"));
jest.mock("@/platform/in-call-audio", () => ({ requestHeadsetAccess: async () => {} }));

/**
 * The default permission, taken before any test replaces it, so that `beforeEach` can put it back.
 */
const { permission } = fakeWebRtc;
let warn: jest.SpyInstance;
beforeEach(() => {
  // Under fake timers the 15 seconds of grace pass at once and can be measured to the millisecond.
  jest.useFakeTimers();
  warn = jest.spyOn(console, "warn").mockImplementation();
  // Fresh arrays, so that counts of tracks and `connections.at(-1)` concern the current test
  // alone.
  Object.assign(fakeWebRtc, { connections: [], tracks: [], turnsCameras: true, permission });
});
afterEach(() => jest.restoreAllMocks());

const server = { urls: ["turn:relay.test"], username: "anna", credential: "secret" };

/**
 * Opens a session in the given role and collects what it tells its owner. `told` keeps the order
 * of the connection callbacks, which several tests compare as a whole.
 */
function open(role: CallRole) {
  const told: string[] = [];
  const signals: CallSignal[] = [];
  const streams: CallMediaStream[] = [];
  const session = new CallSession([server], role, {
    onSignal: (signal) => signals.push(signal),
    onRemoteStream: (stream) => streams.push(stream),
    onConnected: () => told.push("connected"),
    onDisconnected: () => told.push("disconnected"),
    onFailed: () => told.push("failed"),
  });
  // The newest connection is the one this session has just made. This needs the constructor to
  // create it at once; the cast would hide an undefined here.
  const connection = fakeWebRtc.connections.at(-1) as FakeConnection;
  // A function, so that it reads the signals sent up to the moment it is called.
  const descriptions = () => signals.flatMap((signal) => (signal.kind === "sdp" ? [signal.sdp] : []));
  return { session, connection, signals, streams, told, descriptions };
}

const candidate = (name: string): CallSignal => ({
  kind: "candidate",
  candidate: { candidate: name, sdpMid: "0", sdpMLineIndex: 0 },
});
const description = (type: "offer" | "answer", sdp: string): CallSignal => ({
  kind: "sdp",
  sdp: { type, sdp },
});
/** Lets everything run that waits for nothing from outside. */
const settled = () => jest.advanceTimersByTimeAsync(0);
/**
 * A promise that the test opens by hand. The executor runs at once, so `open` is already the real
 * resolver when it is returned.
 */
function gate() {
  let open = () => {};
  const promise = new Promise<void>((resolve) => (open = resolve));
  return { promise, open };
}

describe("microphone and camera", () => {
  test("nothing stays on when the permission comes after the end", async () => {
    const member = gate();
    fakeWebRtc.permission = async () => {
      await member.promise;
      return { audio: true, video: true };
    };
    const { session, connection } = open("caller");
    const media = session.startLocalMedia("video");
    // The end comes while the permission is still being asked for; only then does the member
    // agree.
    session.close();
    member.open();
    await expect(media).rejects.toMatchObject({ name: "AbortError" });
    // Both tracks did come into being, so the empty list of live ones shows that they were
    // stopped, not that they were never made.
    expect(fakeWebRtc.tracks).toHaveLength(2);
    expect(fakeWebRtc.liveTracks()).toEqual([]);
    expect(connection.sent).toEqual([]);
  });

  // One refusal out of two fails the whole video call, and the device that was allowed must not
  // stay on either.
  test.each([
    [{ audio: false, video: true }, "Нет доступа к микрофону"],
    [{ audio: true, video: false }, "Нет доступа к камере"],
  ])("%j: the call fails and nothing stays on", async (allowed, message) => {
    fakeWebRtc.permission = async () => allowed;
    const { session, connection } = open("caller");
    await expect(session.startLocalMedia("video")).rejects.toMatchObject({
      name: "NotAllowedError",
      message,
    });
    expect(fakeWebRtc.liveTracks()).toEqual([]);
    expect(connection.sent).toEqual([]);
  });

  // Muting disables the track and keeps it. Switching the camera without a picture does nothing
  // and doesn't throw, so the facing stays "user".
  test("an audio call leaves the camera alone", async () => {
    const { session } = open("caller");
    const stream = await session.startLocalMedia("audio");
    expect(stream.getTracks().map(({ kind }) => kind)).toEqual(["audio"]);
    session.setMuted(true);
    expect(stream.getAudioTracks()[0]?.enabled).toBe(false);
    await session.switchCamera();
    expect([session.hasVideoTrack(), session.getCameraFacing()]).toEqual([false, "user"]);
  });

  // Where the camera can't be turned in place, a second track has to replace the first. Both ways
  // must end with the same result: two live tracks, and the sender holding the track of the local
  // stream.
  test.each([true, false])("the other camera, turned in place: %s", async (turnsCameras) => {
    fakeWebRtc.turnsCameras = turnsCameras;
    const { session, connection } = open("caller");
    await session.startLocalMedia("video");
    await session.switchCamera();
    expect(session.getCameraFacing()).toBe("environment");
    // One microphone and one camera, and the other side sees the same one as the member.
    expect(fakeWebRtc.liveTracks()).toHaveLength(2);
    // Index 1 is the picture's sender: the microphone is added first.
    expect(connection.sent[1]?.track).toBe(session.localStream?.getVideoTracks()[0]);
    session.close();
    expect(fakeWebRtc.liveTracks()).toEqual([]);
  });

  // While the camera is off only the wanted facing changes: there are still two tracks, microphone
  // and first camera. The third is taken when the picture comes back on.
  test("a camera that is off stays off and turns when it comes on", async () => {
    fakeWebRtc.turnsCameras = false;
    const { session } = open("caller");
    await session.startLocalMedia("video");
    session.setCameraOff(true);
    await session.switchCamera();
    expect([session.getCameraFacing(), fakeWebRtc.tracks.length]).toEqual(["environment", 2]);
    session.setCameraOff(false);
    // `setCameraOff` isn't awaited, so the work it sets off needs a turn to finish before the
    // count.
    await settled();
    expect(fakeWebRtc.tracks).toHaveLength(3);
  });

  test("a switch that fails leaves the member's camera as it was", async () => {
    fakeWebRtc.turnsCameras = false;
    const { session } = open("caller");
    const stream = await session.startLocalMedia("video");
    // Replaced after the first start, so only the request for the other camera fails. The switch
    // still resolves, and the old track has to be live: it may not be stopped before the new one
    // is there.
    fakeWebRtc.permission = () => Promise.reject(new Error("taken"));
    await session.switchCamera();
    expect(session.getCameraFacing()).toBe("user");
    expect(stream.getVideoTracks()[0]?.readyState).toBe("live");
  });

  test("the picture's cost goes to its sender", async () => {
    const { session, connection } = open("caller");
    await session.startLocalMedia("video");
    const encoding = { maxBitrate: 1, maxFramerate: 2, scaleResolutionDownBy: 3 };
    await session.applyVideoEncoding(encoding);
    // The first sender, for sound, keeps its untouched `[{}]`; only the second gets the encoding.
    expect(connection.sent.map(({ parameters }) => parameters.encodings)).toEqual([[{}], [encoding]]);
  });
});

describe("agreeing on a connection", () => {
  // "one" arrives before the offer and "two" right behind it, yet both are applied only after the
  // local description is set. The calls are not awaited, so the session itself has to keep the
  // order. The null candidate and the media signal add no step to the log.
  test("candidates wait for the answer and are taken in order", async () => {
    const { session, connection, descriptions } = open("callee");
    void session.handleSignal(candidate("one"));
    void session.handleSignal(description("offer", "o"));
    void session.handleSignal(candidate("two"));
    void session.handleSignal({ kind: "candidate", candidate: null });
    await session.handleSignal({ kind: "media", media: { video: false } });
    await settled();
    const steps = ["setRemoteDescription o", "createAnswer", "setLocalDescription", "one", "two"];
    expect(connection.log).toEqual(steps);
    expect(descriptions()).toMatchObject([{ type: "answer" }]);
  });

  // The first answer is held up on purpose. The second offer must not touch the connection
  // meanwhile, or the two negotiations would mix.
  test("two offers back to back get one answer each, one after the other", async () => {
    const { session, connection, descriptions } = open("callee");
    const slow = gate();
    connection.next.createAnswer = slow.promise;
    void session.handleSignal(description("offer", "first"));
    void session.handleSignal(description("offer", "second"));
    await settled();
    expect(connection.log).toEqual(["setRemoteDescription first", "createAnswer"]);
    slow.open();
    await settled();
    // The first three entries belong to the first offer, so from index 3 on the log shows the
    // second one alone.
    expect(connection.log.slice(3)).toEqual([
      "setRemoteDescription second",
      "createAnswer",
      "setLocalDescription",
    ]);
    expect(descriptions()).toHaveLength(2);
  });

  // Whichever step breaks, the bad offer rejects to its caller, but candidates from before and
  // after it are still applied and the next offer is answered. A single description in the end
  // means that the bad offer sent none.
  test.each(["setRemoteDescription", "createAnswer", "setLocalDescription"] as const)(
    "a failed %s holds nothing back for good",
    async (step) => {
      const { session, connection, descriptions } = open("callee");
      connection.next[step] = Promise.reject(new Error("broken"));
      void session.handleSignal(candidate("early"));
      await expect(session.handleSignal(description("offer", "bad"))).rejects.toThrow("broken");
      void session.handleSignal(candidate("late"));
      await session.handleSignal(description("offer", "good"));
      expect(connection.log).toEqual(expect.arrayContaining(["early", "late"]));
      expect(descriptions()).toHaveLength(1);
    },
  );

  // An answer without an offer finds the state "stable". After `makeOffer` the caller has an offer
  // out, so one from the other side collides with it and the caller's own stands. Neither case
  // throws.
  test("what doesn't fit is dropped with a word in the log", async () => {
    const { session, connection } = open("caller");
    await session.handleSignal(description("answer", "a"));
    await session.makeOffer();
    await session.handleSignal(description("offer", "o"));
    expect(connection.log).toEqual(["createOffer", "setLocalDescription"]);
    // The session logs other things too; only the lines about ignored signals are compared.
    const told = warn.mock.calls.map(([text]) => text).filter((text) => text.includes("проигнорирован"));
    expect(told).toEqual([
      "[calls] answer проигнорирован: signalingState=stable (ignore-unexpected-state)",
      "[calls] offer проигнорирован: signalingState=have-local-offer (ignore-glare)",
    ]);
  });
});

describe("a lost connection", () => {
  // The first loss lasts 10 s and ends with the reconnection, which clears its clock. The second
  // begins at 10 s, so it runs out at 25 s. The "failed" at 20 s is reported as another
  // disconnection and neither ends the call nor starts the clock anew: 20 s + 4,999 ms is still
  // too early, one more millisecond is not.
  test("has 15 s from the first loss to come back", async () => {
    const { connection, told } = open("callee");
    connection.turn("disconnected");
    await jest.advanceTimersByTimeAsync(10_000);
    connection.turn("connected");
    connection.turn("disconnected");
    await jest.advanceTimersByTimeAsync(10_000);
    connection.turn("failed");
    await jest.advanceTimersByTimeAsync(4_999);
    expect(told).toEqual(["disconnected", "connected", "disconnected", "disconnected"]);
    await jest.advanceTimersByTimeAsync(1);
    expect(told.at(-1)).toBe("failed");
    // The side that answers makes no offer.
    expect(connection.log).toEqual([]);
  });

  // The failed connection sets off a restart by itself. The explicit one comes while its offer is
  // still held up and must join it, not make a second offer.
  test("makes the caller look for a new way, once at a time", async () => {
    const { session, connection, descriptions } = open("caller");
    const slow = gate();
    connection.next.createOffer = slow.promise;
    connection.turn("failed");
    void session.restartIce();
    await settled();
    slow.open();
    await settled();
    expect(connection.log).toEqual(["createOffer anew", "setLocalDescription"]);
    expect(descriptions()).toHaveLength(1);
  });

  // The second restart finds the first offer unanswered and sends the same description again. Only
  // after the answer does the third make a new one: three restarts, two offers created.
  test("an offer without an answer goes out again, so that no answer fits the wrong one", async () => {
    const { session, connection, descriptions } = open("caller");
    await session.restartIce();
    await session.restartIce();
    const [first, second] = descriptions();
    expect(second).toEqual(first);
    await session.handleSignal(description("answer", "a"));
    await session.restartIce();
    expect(connection.log.filter((step) => step === "createOffer anew")).toHaveLength(2);
  });

  // Unlike `handleSignal`, which rejects when a step breaks, a restart swallows its failure, so it
  // can be called without a catch.
  test("a failed attempt is no error", async () => {
    const { session, connection } = open("caller");
    connection.next.createOffer = Promise.reject(new Error("broken"));
    await expect(session.restartIce()).resolves.toBeUndefined();
  });
});

// Closing has to release whatever still waits, stop the tracks and clear the clock of the lost
// connection. It may be called twice, and it reports nothing itself: `told` keeps only the earlier
// loss.
test("after the end nothing is alive and nobody waits", async () => {
  const { session, connection, told, signals } = open("caller");
  await session.startLocalMedia("video");
  connection.turn("disconnected");
  // Browsers never settle what a closed connection was doing.
  connection.next.createOffer = new Promise(() => {});
  // This offer can never finish and the answer is handed in behind it. Without a release on close,
  // the `Promise.all` below would hang until the test times out.
  const offer = session.makeOffer();
  const signal = session.handleSignal(description("answer", "a"));
  session.close();
  session.close();
  // Signals and restarts that come after the end must resolve quietly as well.
  await Promise.all([offer, signal, session.handleSignal(candidate("late")), session.restartIce()]);
  expect([fakeWebRtc.liveTracks().length, jest.getTimerCount()]).toEqual([0, 0]);
  expect([connection.connectionState, session.localStream]).toEqual(["closed", null]);
  expect([told, signals]).toEqual([["disconnected"], []]);
});

// The connection itself still needs the full server entry, and the other side the full candidate;
// only the log has to do without them.
test("no log tells a server's address or its secrets", async () => {
  const { connection, signals } = open("caller");
  const line = "candidate:1 1 udp 2122 192.0.2.5 5000 typ host";
  connection.events.onCandidate?.({ candidate: line, sdpMid: "0", sdpMLineIndex: 0 });
  connection.events.onCandidate?.(null);
  // The null that marks the end of the candidates is passed on as a signal too, hence two.
  expect(signals).toHaveLength(2);
  expect(connection.configuration.iceServers).toEqual([server]);
  // There must be some log lines to look at, or the check below would pass on an empty list. It
  // turns all arguments of the warnings into text, so details in a second argument are caught as
  // well.
  expect(warn.mock.calls.length).toBeGreaterThan(2);
  expect(JSON.stringify(warn.mock.calls)).not.toMatch(/relay\.test|anna|secret|192\.0\.2/);
});
