import { transceiver } from "./transceiver";
import type {
  CallMediaStream,
  CameraFacing,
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

/** Browsers give no microphone to a page that came without encryption, unless it is this machine's own. */
export async function captureMedia(wish: MediaWish): Promise<CallMediaStream> {
  const devices: MediaDevices | undefined = navigator.mediaDevices;
  if (!devices) throw new DOMException("The page has no access to microphones", "NotAllowedError");
  return devices.getUserMedia(wish);
}

export function releaseStream(stream: CallMediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

/** Browsers on phones can't, and no browser does it for a page that came without encryption. */
export function canCaptureScreen(_phoneCan: (os: string, version: number | string) => boolean): boolean {
  const devices: Partial<MediaDevices> | undefined = navigator.mediaDevices;
  return devices?.getDisplayMedia !== undefined;
}

/** Browsers choose the size by themselves. */
export function captureScreen(_scale: number): Promise<CallMediaStream> {
  return navigator.mediaDevices.getDisplayMedia({ video: true, audio: false });
}

export function composeStream(tracks: readonly MediaTrack[]): CallMediaStream {
  return new MediaStream(tracks.map(browserTrack));
}

export function dissolveStream(_stream: CallMediaStream): void {}

export async function turnCamera(_track: MediaTrack, _facingMode: CameraFacing): Promise<boolean> {
  return false;
}

export function createPeerConnection(
  configuration: PeerConfiguration,
  events: PeerConnectionEvents = {},
): PeerConnection {
  const connection = new RTCPeerConnection(configuration);
  connection.onicecandidate = ({ candidate }) => {
    // Some browsers end each round with an empty candidate before the last word.
    if (candidate?.candidate === "") return;
    events.onCandidate?.(
      candidate && {
        candidate: candidate.candidate,
        sdpMid: candidate.sdpMid,
        sdpMLineIndex: candidate.sdpMLineIndex,
      },
    );
  };
  connection.ontrack = ({ track, streams }) => events.onTrack?.(track, streams);
  connection.onconnectionstatechange = () => events.onConnectionState?.(connection.connectionState);
  connection.ondatachannel = ({ channel }) => events.onChannel?.(textChannel(channel));

  return {
    get signalingState() {
      return connection.signalingState;
    },
    get connectionState() {
      return connection.connectionState;
    },
    get localDescription() {
      return connection.localDescription && descriptionOf(connection.localDescription);
    },
    addTrack(track, stream) {
      connection.addTrack(browserTrack(track), browserStream(stream));
    },
    receiveAudio() {
      connection.addTransceiver("audio", { direction: "recvonly" });
    },
    addVideo: (stream) =>
      transceiver(
        connection.addTransceiver("video", { direction: "sendrecv", streams: [browserStream(stream)] }),
        trackSender,
      ),
    getTransceivers: () => connection.getTransceivers().map((each) => transceiver(each, trackSender)),
    getSenders: () => connection.getSenders().map(trackSender),
    createOffer: async (options) => descriptionOf(await connection.createOffer(options)),
    createAnswer: async () => descriptionOf(await connection.createAnswer()),
    setLocalDescription: (description) => connection.setLocalDescription(description),
    setRemoteDescription: (description) => connection.setRemoteDescription(description),
    addIceCandidate: (candidate) => connection.addIceCandidate(candidate),
    async getStats() {
      const entries = new Map<string, StatsEntry>();
      (await connection.getStats()).forEach((entry: StatsEntry, id: string) => entries.set(id, entry));
      return entries;
    },
    createChannel: (label) => textChannel(connection.createDataChannel(label)),
    close() {
      connection.onicecandidate = null;
      connection.ontrack = null;
      connection.onconnectionstatechange = null;
      connection.ondatachannel = null;
      connection.close();
    },
  };
}

function browserTrack(track: MediaTrack): MediaStreamTrack {
  if (track instanceof MediaStreamTrack) return track;
  throw new TypeError("No track of this browser");
}

function browserStream(stream: CallMediaStream): MediaStream {
  if (stream instanceof MediaStream) return stream;
  throw new TypeError("No stream of this browser");
}

function descriptionOf({ type, sdp }: RTCSessionDescriptionInit): SessionDescription {
  return { type: type === "answer" ? "answer" : "offer", sdp: sdp ?? "" };
}

function trackSender(sender: RTCRtpSender): TrackSender {
  return {
    get track() {
      return sender.track;
    },
    getParameters: () => sender.getParameters(),
    async setParameters({ encodings, degradationPreference }) {
      // The browser takes back only the record that it gave last.
      const parameters = sender.getParameters();
      parameters.degradationPreference = degradationPreference;
      parameters.encodings.forEach((each, index) => Object.assign(each, encodings[index]));
      await sender.setParameters(parameters);
    },
    replaceTrack: (track) => sender.replaceTrack(track && browserTrack(track)),
  };
}

function textChannel(channel: RTCDataChannel): TextChannel {
  return {
    send: (text) => channel.send(text),
    onOpen: (listener) => void (channel.onopen = listener),
    onMessage: (listener) => void (channel.onmessage = ({ data }) => listener(String(data))),
  };
}
