import { Platform } from "react-native";
import {
  mediaDevices,
  MediaStream,
  MediaStreamTrack,
  RTCPeerConnection,
  type RTCIceCandidate,
  type RTCRtpSender,
} from "react-native-webrtc";

import { askWithoutPip } from "./calls-native";
import { transceiver } from "./transceiver";
import type {
  CallMediaStream,
  CameraFacing,
  IceCandidate,
  MediaTrack,
  MediaWish,
  PeerConfiguration,
  PeerConnection,
  PeerConnectionEvents,
  SessionDescription,
  StatsEntry,
  TextChannel,
  TrackSender,
} from "./webrtc-types";

/**
 * Asks the member for what the app may not use yet. Sound or picture that was refused while the other was allowed
 * is missing in the stream.
 */
export function captureMedia(wish: MediaWish): Promise<CallMediaStream> {
  return askWithoutPip(() => mediaDevices.getUserMedia(wish));
}

/** Lets go of microphone, camera and screen. */
export function releaseStream(stream: CallMediaStream): void {
  for (const track of stream.getTracks()) track.stop();
  // A stopped camera still holds its memory and a thread.
  if (stream instanceof MediaStream) stream.release();
}

/** Whether the member can show the screen. Of a phone that depends on its version. */
export function canCaptureScreen(phoneCan: (os: string, version: number | string) => boolean): boolean {
  return phoneCan(Platform.OS, Platform.Version);
}

/** Asks the member first, each time. `scale` is the picture's part of the display's width and height. */
export function captureScreen(scale: number): Promise<CallMediaStream> {
  return askWithoutPip(() => mediaDevices.getDisplayMedia({ android: { resolutionScale: scale } }));
}

export function composeStream(tracks: readonly MediaTrack[]): CallMediaStream {
  return new MediaStream(tracks.map(phoneTrack));
}

/** Forgets a composed stream, whose tracks live on. It has to happen before their connection is closed. */
export function dissolveStream(stream: CallMediaStream): void {
  phoneStream(stream).release(false);
}

/** Points the track at the other camera. Gives false where a track can't do that and another has to be captured. */
export async function turnCamera(track: MediaTrack, facingMode: CameraFacing): Promise<boolean> {
  await phoneTrack(track).applyConstraints({ ...phoneTrack(track).getConstraints(), facingMode });
  return true;
}

export function createPeerConnection(
  configuration: PeerConfiguration,
  events: PeerConnectionEvents = {},
): PeerConnection {
  // The library changes what it is given.
  const connection = new RTCPeerConnection(structuredClone(configuration));
  let closed = false;
  /** The app dies of some requests to a connection that is closed already. */
  const open = () => {
    if (closed) throw new Error("The connection is closed");
    return connection;
  };

  connection.addEventListener("icecandidate", ({ candidate }) => {
    if (!closed) events.onCandidate?.(candidate && candidateOf(candidate));
  });
  connection.addEventListener("track", ({ track, streams }) => {
    if (!closed && track) events.onTrack?.(track, streams);
  });
  connection.addEventListener("connectionstatechange", () => {
    if (!closed) events.onConnectionState?.(connection.connectionState);
  });
  connection.addEventListener("datachannel", ({ channel }) => {
    if (!closed) events.onChannel?.(textChannel(channel));
  });

  return {
    get signalingState() {
      return closed ? "closed" : connection.signalingState;
    },
    get connectionState() {
      return closed ? "closed" : connection.connectionState;
    },
    get localDescription() {
      return connection.localDescription && descriptionOf(connection.localDescription);
    },
    addTrack(track, stream) {
      open().addTrack(phoneTrack(track), phoneStream(stream));
    },
    receiveAudio() {
      open().addTransceiver("audio", { direction: "recvonly" });
    },
    addVideo: (stream) =>
      // Named by its id: the library would send the phone's side the whole stream.
      transceiver(
        open().addTransceiver("video", { direction: "sendrecv", streamIds: [stream.id] }),
        trackSender,
      ),
    getTransceivers: () =>
      closed ? [] : connection.getTransceivers().map((each) => transceiver(each, trackSender)),
    getSenders: () => (closed ? [] : connection.getSenders().map(trackSender)),
    createOffer: async (options) => descriptionOf(await open().createOffer(options)),
    createAnswer: async () => descriptionOf(await open().createAnswer()),
    setLocalDescription: async (description) => open().setLocalDescription(description),
    setRemoteDescription: async (description) => open().setRemoteDescription(description),
    addIceCandidate: async (candidate) => open().addIceCandidate(candidate),
    getStats: async () => (await open().getStats()) as Map<string, StatsEntry>,
    createChannel: (label) => textChannel(open().createDataChannel(label)),
    close() {
      closed = true;
      connection.close();
    },
  };
}

function phoneTrack(track: MediaTrack): MediaStreamTrack {
  if (track instanceof MediaStreamTrack) return track;
  throw new TypeError("No track of this phone");
}

function phoneStream(stream: CallMediaStream): MediaStream {
  if (stream instanceof MediaStream) return stream;
  throw new TypeError("No stream of this phone");
}

function descriptionOf({ type, sdp }: { type: string | null; sdp: string }): SessionDescription {
  return { type: type === "answer" ? "answer" : "offer", sdp };
}

function candidateOf({ candidate, sdpMid = null, sdpMLineIndex = null }: RTCIceCandidate): IceCandidate {
  return { candidate, sdpMid, sdpMLineIndex };
}

const PREFERENCES = ["balanced", "maintain-framerate", "maintain-resolution"] as const;

function trackSender(sender: RTCRtpSender): TrackSender {
  return {
    get track() {
      return sender.track;
    },
    getParameters() {
      const { encodings, degradationPreference } = sender.getParameters();
      return {
        degradationPreference: PREFERENCES.find((known) => known === degradationPreference),
        encodings: encodings.map(({ maxBitrate, maxFramerate, scaleResolutionDownBy }) => ({
          maxBitrate: maxBitrate ?? undefined,
          maxFramerate: maxFramerate ?? undefined,
          scaleResolutionDownBy: scaleResolutionDownBy ?? undefined,
        })),
      };
    },
    async setParameters({ encodings, degradationPreference }) {
      // The library takes only its own record: a copy would lose how the phone's side wants it written.
      const parameters = sender.getParameters();
      parameters.degradationPreference = degradationPreference ?? null;
      parameters.encodings.forEach((each, index) => Object.assign(each, encodings[index]));
      await sender.setParameters(parameters);
    },
    replaceTrack: (track) => sender.replaceTrack(track && phoneTrack(track)),
  };
}

function textChannel(channel: ReturnType<RTCPeerConnection["createDataChannel"]>): TextChannel {
  return {
    send: (text) => channel.send(text),
    onOpen: (listener) => channel.addEventListener("open", () => listener()),
    onMessage: (listener) => channel.addEventListener("message", ({ data }) => listener(String(data))),
  };
}
