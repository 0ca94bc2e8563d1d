/*
 * Drives GroupPeerLink, the connection to one other member, over a fake WebRTC layer. Each test
 * opens a link, then either carries signals by hand between two links or turns the fake
 * connection's state and moves the clock. What the link tells its owner is collected in arrays, so
 * the tests can check what was reported and also that nothing more was.
 */
import { GroupPeerLink, mergeRemoteTrack, pickVideoTransceiver } from "./group-peer-link";

import type { CallSignal } from "@/calls/call-records";
import { FakeStream, FakeTrack, fakeWebRtc, type FakeConnection } from "@/calls/connection/fake-webrtc";
import type { CallMediaStream } from "@/platform/webrtc-types";

jest.mock("@/platform/webrtc", () => require("@/calls/connection/fake-webrtc"));
/**
 * Jest lifts jest.mock calls above the imports and lets their factories use outer variables only
 * if the names begin with "mock". The set is touched only when a track plays, by which time it
 * exists.
 */
const mockHeard = new Set<string>();
jest.mock("@/platform/remote-sound", () => ({
  playRemoteTrack({ id }: { id: string }) {
    mockHeard.add(id);
    return () => mockHeard.delete(id);
  },
}));

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, "warn").mockImplementation();
  fakeWebRtc.connections = [];
  fakeWebRtc.composed.clear();
  mockHeard.clear();
});
afterEach(() => jest.restoreAllMocks());

function open(userId: string, initiator: boolean) {
  const signals: CallSignal[] = [];
  const streams: CallMediaStream[] = [];
  const states: string[] = [];
  const microphone = new FakeStream([new FakeTrack("audio")]);
  const link = new GroupPeerLink(userId, [], initiator, microphone, {
    onSignal: (signal) => signals.push(signal),
    onRemoteStream: (stream) => streams.push(stream),
    onStateChange: (state) => states.push(state),
  });
  const connection = fakeWebRtc.connections.at(-1) as FakeConnection;
  // Looked up afresh on every call, because the second sender may not exist yet: the answering
  // side has none before the agreement.
  const picture = () => connection.sent.find((_, index) => index === 1);
  return { link, connection, signals, streams, states, picture };
}

const encoding = { maxBitrate: 600_000, maxFramerate: 24, scaleResolutionDownBy: 1.5 };

test("pictures come and go both ways after one agreement, also one that was wanted before it", async () => {
  const anna = open("vera", false);
  const vera = open("anna", true);
  const camera = new FakeTrack("video");
  await anna.link.setVideoTrack(camera);
  await anna.link.applyVideoEncoding(encoding, "maintain-resolution");
  expect(anna.picture()).toBeUndefined();

  await anna.link.makeOffer();
  await vera.link.makeOffer();
  // Vera's offer has to reach Anna first, since Anna's answer is what the second loop delivers.
  // Anna called makeOffer too, yet her one signal is that answer: only the initiator offers.
  for (const signal of vera.signals) await anna.link.handleSignal(signal);
  for (const signal of anna.signals) await vera.link.handleSignal(signal);
  expect([anna.signals.length, vera.signals.length]).toEqual([1, 1]);
  const bothWays = { direction: "sendrecv", current: "sendrecv" };
  expect((await anna.link.videoDiagnostics()).transceiver).toMatchObject(bothWays);
  expect((await vera.link.videoDiagnostics()).transceiver).toMatchObject(bothWays);
  expect(anna.picture()).toMatchObject({
    track: camera,
    parameters: { degradationPreference: "maintain-resolution", encodings: [encoding] },
  });

  const screen = new FakeTrack("video");
  await vera.link.setVideoTrack(screen);
  await anna.link.setVideoTrack(null);
  expect([vera.picture()?.track, anna.picture()?.track]).toEqual([screen, null]);
  // Still one signal each: swapping or removing a track reuses the agreed section and needs no new
  // offer.
  expect([anna.signals.length, vera.signals.length]).toEqual([1, 1]);
});

test("an offer that got lost goes out again until the two are connected", async () => {
  const { link, connection, signals } = open("anna", true);
  await link.makeOffer();
  await jest.advanceTimersByTimeAsync(20_000);
  // The first offer and two repeats fit into 20 seconds, and the repeats equal the first.
  expect(signals).toEqual(Array(3).fill(signals[0]));
  await link.handleSignal({ kind: "sdp", sdp: { type: "answer", sdp: "a" } });
  connection.turn("connected");
  await jest.advanceTimersByTimeAsync(60_000);
  expect(signals).toHaveLength(3);
});

test("each state is told as the member knows it", async () => {
  const { connection, states } = open("anna", false);
  connection.turn("connected");
  connection.turn("disconnected");
  await jest.advanceTimersByTimeAsync(10_000);
  connection.turn("failed");
  await jest.advanceTimersByTimeAsync(5_000);
  connection.turn("connected");
  const broken = ["reconnecting", "reconnecting", "failed"];
  // The raw "disconnected" is told as "reconnecting", and "failed" isn't final: a connection that
  // recovers afterwards is reported as "connected" again.
  expect(states).toEqual(["connecting", "connected", ...broken, "connected"]);
});

test("a new picture comes in a new stream, a sound in none", () => {
  const { link, connection, streams } = open("anna", true);
  const [sound, camera, other] = [new FakeTrack("audio"), new FakeTrack("video"), new FakeTrack("video")];
  for (const track of [sound, camera, camera, other]) connection.events.onTrack?.(track, []);
  // The camera track arrives twice but makes one stream. The next picture gets a stream of its
  // own, and the one before it is released, so only streams[1] is left in composed.
  expect(streams.map((stream) => stream.getTracks())).toEqual([[camera], [other]]);
  expect([[...fakeWebRtc.composed], [...mockHeard]]).toEqual([[streams[1]], [sound.id]]);
  link.close();
  expect([fakeWebRtc.composed.size, mockHeard.size]).toEqual([0, 0]);
  // The other member's tracks end with the connection, not by this side's hand.
  expect(other.readyState).toBe("live");
});

test("after the end nothing is alive, told or waited for", async () => {
  const { link, connection, signals, states, picture } = open("anna", true);
  connection.turn("disconnected");
  // Browsers never settle what a closed connection was doing.
  Object.assign(picture() ?? {}, { replaceTrack: () => new Promise(() => {}) });
  const change = link.setVideoTrack(new FakeTrack("video"));
  link.close();
  link.close();
  // The pending change hangs on a replaceTrack that never settles, so this line would time out if
  // closing didn't let go of it. The later calls must end quietly as well.
  await Promise.all([change, link.makeOffer(), link.applyVideoEncoding(encoding), link.setVideoTrack(null)]);
  expect([await link.audioLevel(), await link.ownAudioLevel()]).toEqual([0, 0]);
  expect((await link.videoDiagnostics()).connectionState).toBe("closed");
  expect([connection.connectionState, jest.getTimerCount()]).toEqual(["closed", 0]);
  expect([signals, states]).toEqual([[], ["connecting", "reconnecting"]]);
});

test("a track takes the place of its kind", () => {
  const [a, b] = [new FakeTrack("video"), new FakeTrack("video")];
  const merge = (track: FakeTrack | null) => mergeRemoteTrack([a], track, ["video"]);
  // Null means that nothing changes: the track is already there, there is none, or its kind isn't
  // among those wanted.
  expect([merge(b), merge(a), merge(null), merge(new FakeTrack("audio"))]).toEqual([[b], null, null, null]);
});

test("the picture's section is the first one that both sides know", () => {
  const section = { kind: "video", mid: "1", stopped: false, direction: "recvonly" };
  const others = [
    { ...section, kind: "audio" },
    { ...section, mid: null },
    { ...section, stopped: true },
  ];
  // The index counts the skipped sections too, hence 3. The direction is the one still to be set,
  // so it is null for a section that already sends and receives.
  expect(pickVideoTransceiver([...others, section])).toEqual({ index: 3, direction: "sendrecv" });
  expect(pickVideoTransceiver([{ ...section, direction: "sendrecv" }])).toEqual({
    index: 0,
    direction: null,
  });
  expect(pickVideoTransceiver(others)).toBeNull();
});
