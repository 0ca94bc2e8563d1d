/** What the phone's WebRTC library and the browser's have in common, as far as the app uses it. */

export type MediaTrack = {
  readonly id: string;
  readonly kind: string;
  enabled: boolean;
  readonly readyState: string;
  stop(): void;
  /** Comes when something else than the app has ended it. */
  addEventListener(event: "ended", listener: () => void): void;
};

export type CallMediaStream = {
  readonly id: string;
  getTracks(): MediaTrack[];
  getAudioTracks(): MediaTrack[];
  getVideoTracks(): MediaTrack[];
  addTrack(track: MediaTrack): void;
  removeTrack(track: MediaTrack): void;
};

/** The front or the back camera. */
export type CameraFacing = "user" | "environment";

export type MediaWish = {
  audio: boolean;
  video: false | { facingMode: CameraFacing; width?: { ideal: number }; height?: { ideal: number } };
};

/** `username` and `credential` are secrets. */
export type IceServerEntry = { urls: string[]; username?: string; credential?: string };

export type PeerConfiguration = {
  iceServers: IceServerEntry[];
  iceTransportPolicy?: "all" | "relay";
  /** Looks for new ways whenever the phone's network changes. Browsers do it as they please. */
  continualGatheringPolicy?: "gather_continually";
};

export type SessionDescription = { type: "offer" | "answer"; sdp: string };
export type IceCandidate = { candidate: string; sdpMid: string | null; sdpMLineIndex: number | null };

export type VideoEncoding = { maxBitrate: number; maxFramerate: number; scaleResolutionDownBy: number };
export type DegradationPreference = "balanced" | "maintain-framerate" | "maintain-resolution";
export type SenderParameters = {
  encodings: Partial<VideoEncoding>[];
  degradationPreference?: DegradationPreference;
};

export type TrackSender = {
  readonly track: MediaTrack | null;
  getParameters(): SenderParameters;
  setParameters(parameters: SenderParameters): Promise<void>;
  replaceTrack(track: MediaTrack | null): Promise<void>;
};

/** The part of a connection that carries one sound or one picture. */
export type Transceiver = {
  /** "audio" or "video". */
  readonly kind: string;
  /** Null until both sides have agreed on it. */
  readonly mid: string | null;
  readonly stopped: boolean;
  /** What this side wants, and what both sides agreed on. */
  readonly direction: string;
  readonly currentDirection: string | null;
  readonly sender: TrackSender;
  setDirection(direction: "sendrecv"): void;
};

/** One entry of a connection's statistics; which fields it has depends on its type. */
export type StatsEntry = { readonly type?: unknown; readonly [field: string]: unknown };
export type StatsReport = ReadonlyMap<string, StatsEntry>;

export type TextChannel = {
  send(text: string): void;
  onOpen(listener: () => void): void;
  onMessage(listener: (text: string) => void): void;
};

/** None of them is called any more once the connection is closed. */
export type PeerConnectionEvents = {
  /** Null when no more will come. */
  onCandidate?(candidate: IceCandidate | null): void;
  onTrack?(track: MediaTrack, streams: readonly CallMediaStream[]): void;
  onConnectionState?(state: string): void;
  onChannel?(channel: TextChannel): void;
};

/** Once it is closed, everything asked of it fails. */
export type PeerConnection = {
  readonly signalingState: string;
  readonly connectionState: string;
  /** With the candidates found so far. */
  readonly localDescription: SessionDescription | null;
  addTrack(track: MediaTrack, stream: CallMediaStream): void;
  /** Takes part in one more sound without sending any. */
  receiveAudio(): void;
  /** One more picture in both directions, whose track may come and go without a word to the other side. */
  addVideo(stream: CallMediaStream): Transceiver;
  getTransceivers(): Transceiver[];
  getSenders(): TrackSender[];
  createOffer(options?: { iceRestart?: boolean }): Promise<SessionDescription>;
  createAnswer(): Promise<SessionDescription>;
  setLocalDescription(description: SessionDescription): Promise<void>;
  setRemoteDescription(description: SessionDescription): Promise<void>;
  addIceCandidate(candidate: IceCandidate): Promise<void>;
  getStats(): Promise<StatsReport>;
  createChannel(label: string): TextChannel;
  close(): void;
};
