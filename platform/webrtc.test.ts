/*
 * Tests the app's WebRTC module together with the real library, replacing only the native module
 * beneath it. Calls go down through both layers to the phone object, whose mocks note them; what
 * the phone tells by itself comes up through DeviceEventEmitter. The native module has to be in
 * place before the library is read. Before each test a fresh connection gets a fresh camera track,
 * which most tests start from.
 */
import { DeviceEventEmitter, NativeModules } from "react-native";

import type { MediaTrack, PeerConnection } from "./webrtc-types";

/**
 * The 7 marks the track as another side's; it comes back in the calls that put it into a stream
 * and take it out.
 */
const remoteTrack = { id: "theirs", kind: "video", remote: true, peerConnectionId: 7, readyState: "live" };
const rtpParameters = { codecs: [], headerExtensions: [], rtcp: {}, encodings: [{ active: true }] };

/** The library's own code, over a phone that only notes what it is asked. */
const phone = {
  addListener() {},
  removeListeners() {},
  peerConnectionInit: jest.fn(() => true),
  peerConnectionClose: jest.fn(),
  peerConnectionCreateOffer: jest.fn(),
  mediaStreamTrackSetEnabled: jest.fn(),
  mediaStreamRemoveTrack: jest.fn(),
  mediaStreamTrackRelease: jest.fn(),
  mediaStreamRelease: jest.fn(),
  mediaStreamTrackApplyConstraints: jest.fn(async () => ({ facingMode: "environment" })),
  senderSetParameters: jest.fn(
    async (_connection: number, _sender: string, parameters: object) => parameters,
  ),
  /** An offer with a picture. */
  peerConnectionSetRemoteDescription: async (connection: number) => {
    const receiver = { id: "theirs", track: remoteTrack, rtpParameters };
    const video = { id: "v", mid: "1", direction: "recvonly", sender: { id: "v", rtpParameters }, receiver };
    const event = { pcId: connection, receiver, transceiver: video, streams: [] };
    // The track is told of while the description is still being set, under the number of the
    // connection that asked, by which the library knows whose event it is.
    DeviceEventEmitter.emit("peerConnectionOnTrack", event);
    return {
      sdpInfo: { type: "offer", sdp: "theirs" },
      newTransceivers: [{ transceiverOrder: 1, transceiver: video }],
      transceiversInfo: [],
    };
  },
  peerConnectionAddTransceiver: jest.fn(() => {
    const end = { id: "v", rtpParameters };
    return { transceiverOrder: 1, transceiver: { direction: "sendrecv", sender: end, receiver: end } };
  }),
  transceiverSetDirection: jest.fn(async () => true),
  senderReplaceTrack: jest.fn(async () => true),
  mediaStreamCreate: jest.fn(),
  mediaStreamAddTrack: jest.fn(),
  getDisplayMedia: jest.fn(async () => ({
    streamId: "screen",
    track: { id: "screen", kind: "video", readyState: "live", enabled: true, remote: false },
  })),
  peerConnectionAddTrack: () => {
    const sender = { id: "s", peerConnectionId: 0, rtpParameters };
    const receiver = { id: "r", peerConnectionId: 0, rtpParameters };
    return { transceiverOrder: 0, sender, transceiver: { id: "s", direction: "sendrecv", sender, receiver } };
  },
  getUserMedia(constraints: object, done: (id: string, tracks: object[]) => void) {
    // Hands over one camera track whatever was asked, and never fails.
    done("stream", [
      { id: "camera", kind: "video", readyState: "live", enabled: true, remote: false, constraints },
    ]);
  },
};
// Imports are lifted above this assignment, so the module under test is loaded by a call further
// down instead.
NativeModules.WebRTCModule = phone;
jest.spyOn(console, "log").mockImplementation();
// Looks for the phone's side, and for where to write its log, as soon as it is read.
const webrtc = jest.requireActual<typeof import("./webrtc")>("./webrtc");
const { captureMedia, captureScreen, composeStream, createPeerConnection } = webrtc;
const { dissolveStream, releaseStream, turnCamera } = webrtc;

// Grants whatever permission is asked for. Jest lifts this above the loading of the module,
// although it stands below it.
jest.mock("react-native/Libraries/PermissionsAndroid/PermissionsAndroid", () => ({
  __esModule: true,
  default: { PERMISSIONS: {}, RESULTS: { GRANTED: "granted" }, request: async () => "granted" },
}));

const onTrack = jest.fn();
let connection: PeerConnection;
let camera: MediaTrack;
let stream: Awaited<ReturnType<typeof captureMedia>>;
beforeEach(async () => {
  // Forgets the calls but keeps the implementations, so that the checks for calls that must not
  // happen see this test's alone.
  jest.clearAllMocks();
  connection = createPeerConnection({ iceServers: [] }, { onTrack });
  stream = await captureMedia({ audio: false, video: { facingMode: "user" } });
  [camera] = stream.getVideoTracks() as [MediaTrack];
  // Gives the connection its first sender, which the test of the picture's cost takes from
  // getSenders().
  connection.addTrack(camera, stream);
});

test("the picture's cost reaches the phone in its own words", async () => {
  const encoding = { maxBitrate: 600_000, maxFramerate: 24, scaleResolutionDownBy: 2 };
  const [sender] = connection.getSenders();
  await sender?.setParameters({ encodings: [encoding], degradationPreference: "balanced" });
  // The third argument holds the parameters. The phone's own active: true must survive beside the
  // new values, and the preference goes down in capitals.
  expect(phone.senderSetParameters.mock.calls[0]?.[2]).toMatchObject({
    degradationPreference: "BALANCED",
    encodings: [{ active: true, ...encoding }],
  });
  // Read back, the preference is in small letters again, and active is left out: toEqual would
  // fail on it.
  expect(sender?.getParameters()).toEqual({ encodings: [encoding], degradationPreference: "balanced" });
});

test("the camera turns in place", async () => {
  // The same track is given new constraints, so whoever holds it, a sender for example, needs no
  // other.
  await expect(turnCamera(camera, "environment")).resolves.toBe(true);
  expect(phone.mediaStreamTrackApplyConstraints).toHaveBeenCalledWith(
    "camera",
    expect.objectContaining({ facingMode: "environment" }),
  );
});

test("a released stream holds neither the camera nor its memory", () => {
  releaseStream(stream);
  expect(camera.readyState).toBe("ended");
  // A track of this phone belongs to no connection, hence -1 where the other side's track has its
  // 7.
  expect(phone.mediaStreamTrackSetEnabled).toHaveBeenCalledWith(-1, "camera", false);
  expect(phone.mediaStreamTrackRelease).toHaveBeenCalledWith("camera");
});

test("who offers names the stream of a picture, who answers sends one back", async () => {
  connection.addVideo(stream);
  // Only the kind is given, no track: one can be put in later with replaceTrack. The stream's id
  // lets the other side tell which stream the picture belongs to.
  expect(phone.peerConnectionAddTransceiver).toHaveBeenCalledWith(expect.any(Number), {
    type: "video",
    init: { direction: "sendrecv", streamIds: [stream.id] },
  });

  const answering = createPeerConnection({ iceServers: [] }, { onTrack });
  await answering.setRemoteDescription({ type: "offer", sdp: "theirs" });
  const [video] = answering.getTransceivers();
  expect(video).toMatchObject({ kind: "video", mid: "1", stopped: false, direction: "recvonly" });
  // The offer's picture arrives as "recvonly". The answering side must widen the direction before
  // its own camera has a way back.
  video?.setDirection("sendrecv");
  await video?.sender.replaceTrack(camera);
  expect(phone.transceiverSetDirection).toHaveBeenCalledWith(undefined, "v", "sendrecv");
  expect(phone.senderReplaceTrack).toHaveBeenCalledWith(undefined, "v", "camera");
});

test("a composed stream lets go of the other side's tracks and leaves them alone", async () => {
  await connection.setRemoteDescription({ type: "offer", sdp: "theirs" });
  // The track comes from the event that the description set off, as the first argument of onTrack.
  const composed = composeStream([onTrack.mock.lastCall?.[0]]);
  expect(phone.mediaStreamAddTrack).toHaveBeenCalledWith(composed.id, 7, "theirs");
  dissolveStream(composed);
  expect(phone.mediaStreamRemoveTrack).toHaveBeenCalledWith(composed.id, 7, "theirs");
  expect(phone.mediaStreamRelease).toHaveBeenCalledWith(composed.id);
  // Unlike releaseStream, dissolveStream gives back the stream alone; the track still belongs to
  // the connection.
  expect(phone.mediaStreamTrackRelease).not.toHaveBeenCalled();
});

test("the screen is captured smaller, and the phone may end it", async () => {
  const [screen] = (await captureScreen(0.75)).getVideoTracks();
  expect(phone.getDisplayMedia).toHaveBeenCalledWith({ android: { resolutionScale: 0.75 } });
  const ended = jest.fn();
  screen?.addEventListener("ended", ended);
  // Nobody in the app has stopped the track; the phone reports the end by the track's id.
  DeviceEventEmitter.emit("mediaStreamTrackEnded", { trackId: "screen" });
  // Compared as one pair: the listener ran exactly once, and the track itself counts as ended.
  expect([ended.mock.calls.length, screen?.readyState]).toEqual([1, "ended"]);
});

test("a closed connection asks the phone for nothing: the app would die of it", async () => {
  connection.close();
  // The failure has to come as a rejected promise; an error thrown at once would end the test
  // here.
  await expect(connection.createOffer()).rejects.toThrow();
  expect(phone.peerConnectionCreateOffer).not.toHaveBeenCalled();
});
