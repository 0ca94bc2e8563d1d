/*
 * Builds in-memory tracks, streams and peer connections and enters them in one shared registry,
 * `fakeWebRtc`, where a test can find them again. A connection walks through its signalling states
 * as descriptions are set, but it knows of no other connection: offers and answers have to be
 * handed across by the code under test. Candidates and network changes come from the test, through
 * the handlers in `events` or through `turn`. The registry and the name counter live as long as
 * the module, so a test that counts has to empty its lists first.
 */
import type {
  CallMediaStream,
  IceCandidate,
  MediaTrack,
  MediaWish,
  PeerConfiguration,
  PeerConnection,
  PeerConnectionEvents,
  SenderParameters,
  SessionDescription,
  TrackSender,
  Transceiver,
} from "@/platform/webrtc-types";

/** Stands in for `platform/webrtc` in tests: connections that agree on descriptions but carry nothing. */

let count = 0;
/**
 * One counter serves every kind, so a "track-1" may be followed by a "stream-2". Names are unique,
 * but their numbers depend on what was made before.
 */
const nextName = (kind: string) => `${kind}-${(count += 1)}`;

export class FakeTrack implements MediaTrack {
  readonly id = nextName("track");
  enabled = true;
  readyState = "live";
  private readonly listeners: (() => void)[] = [];
  constructor(readonly kind: "audio" | "video") {}
  /**
   * Tells no listener: in the standard too, "ended" is reported only for an end that the app
   * didn't cause itself.
   */
  stop(): void {
    this.readyState = "ended";
  }
  addEventListener(_event: "ended", listener: () => void): void {
    this.listeners.push(listener);
  }

  /** As when the member ends it outside the app. */
  endFromOutside(): void {
    // The state changes first, so that a listener that reads it already sees "ended".
    this.readyState = "ended";
    for (const tell of this.listeners) tell();
  }
}

export class FakeStream implements CallMediaStream {
  readonly id = nextName("stream");
  constructor(private tracks: MediaTrack[] = []) {}
  /**
   * A copy, so that the stream can gain or lose tracks while a caller loops over the result.
   */
  getTracks = () => [...this.tracks];
  getAudioTracks = () => this.tracks.filter(({ kind }) => kind === "audio");
  getVideoTracks = () => this.tracks.filter(({ kind }) => kind === "video");
  addTrack(track: MediaTrack): void {
    this.tracks.push(track);
  }
  /**
   * The track leaves the stream but stays live; stopping it is up to the caller.
   */
  removeTrack(track: MediaTrack): void {
    this.tracks = this.tracks.filter((each) => each !== track);
  }
}

class FakeSender implements TrackSender {
  constructor(
    public track: MediaTrack | null,
    public parameters: SenderParameters,
  ) {}
  getParameters = () => this.parameters;
  /**
   * `void` drops the value of the assignment, so the promise resolves to nothing. The old
   * parameters are replaced as a whole, not merged.
   */
  setParameters = async (parameters: SenderParameters) => void (this.parameters = parameters);
  replaceTrack = async (track: MediaTrack | null) => void (this.track = track);
}

/** The one picture of a connection. */
class FakeTransceiver implements Transceiver {
  readonly kind = "video";
  readonly stopped = false;
  /**
   * Stays null until a video offer arrives or an answer is set on this side.
   */
  mid: string | null = null;
  /**
   * What was agreed, in contrast to `direction`, which is only this side's wish. `setDirection`
   * changes the wish, and `agree` copies it here with the next answer.
   */
  currentDirection: string | null = null;
  constructor(
    readonly sender: FakeSender,
    public direction: string,
  ) {}
  setDirection = (direction: "sendrecv") => void (this.direction = direction);
}

type Step = "createOffer" | "createAnswer" | "setLocalDescription" | "setRemoteDescription";

export class FakeConnection implements PeerConnection {
  signalingState = "stable";
  connectionState = "new";
  localDescription: SessionDescription | null = null;
  /** What was asked of it, in order, by the text of its descriptions and candidates. */
  readonly log: string[] = [];
  readonly sent: FakeSender[] = [];
  private video: FakeTransceiver | undefined;
  /** Steps that fail, or wait for a promise, the next time. */
  readonly next: { [Name in Step]?: Promise<void> } = {};

  constructor(
    readonly configuration: PeerConfiguration,
    readonly events: PeerConnectionEvents,
  ) {}

  /**
   * Logs before it waits, so a test can see a step that hangs. The entry in `next` is removed
   * before the await and so counts for one call: after `next.createOffer = Promise.reject(…)` the
   * first offer fails and the second succeeds.
   */
  private async step(name: Step, detail = ""): Promise<void> {
    this.log.push(detail ? `${name} ${detail}` : name);
    const outcome = this.next[name];
    delete this.next[name];
    await outcome;
  }

  addTrack(track: MediaTrack): void {
    // One empty encoding gives callers an entry to fill in.
    this.sent.push(new FakeSender(track, { encodings: [{}] }));
  }
  receiveAudio(): void {}
  addVideo(): Transceiver {
    return this.openVideo("sendrecv");
  }
  /**
   * Used for a picture that this side adds and for one that the other side offers. The sender
   * starts without a track and gets one through `replaceTrack`.
   */
  private openVideo(direction: string): FakeTransceiver {
    const sender = new FakeSender(null, { encodings: [{}] });
    this.sent.push(sender);
    return (this.video = new FakeTransceiver(sender, direction));
  }
  getTransceivers = () => (this.video ? [this.video] : []);
  getSenders = () => [...this.sent];
  async createOffer({ iceRestart = false } = {}): Promise<SessionDescription> {
    await this.step("createOffer", iceRestart ? "anew" : "");
    // The name carries the only content of a description: a text such as "video-offer-7" lets
    // `setRemoteDescription` on the other connection know that there is a picture.
    return { type: "offer", sdp: nextName(this.video ? "video-offer" : "offer") };
  }
  async createAnswer(): Promise<SessionDescription> {
    await this.step("createAnswer");
    return { type: "answer", sdp: nextName("answer") };
  }
  async setLocalDescription(description: SessionDescription): Promise<void> {
    // The state below changes only after this step, so a step that was made to fail leaves the
    // connection as it was.
    await this.step("setLocalDescription");
    this.localDescription = description;
    this.signalingState = description.type === "offer" ? "have-local-offer" : "stable";
    if (description.type === "answer") this.agree();
  }
  async setRemoteDescription({ type, sdp }: SessionDescription): Promise<void> {
    await this.step("setRemoteDescription", sdp);
    this.signalingState = type === "offer" ? "have-remote-offer" : "stable";
    if (type === "answer") this.agree();
    // A video offer opens a receiving transceiver unless this side has one already, which then
    // keeps its direction. `currentDirection` waits for the answer.
    if (sdp.startsWith("video-offer")) (this.video ?? this.openVideo("recvonly")).mid = "1";
  }
  /**
   * Runs on each side when its answer is set, local or remote. It takes this side's own direction
   * without comparing it with the other's.
   */
  private agree(): void {
    if (!this.video) return;
    this.video.mid = "1";
    this.video.currentDirection = this.video.direction;
  }
  async addIceCandidate({ candidate }: IceCandidate): Promise<void> {
    this.log.push(candidate);
  }
  getStats = async () => new Map();
  /**
   * Never opens or delivers by itself, so a loopback over it can't succeed unless a test calls the
   * handlers.
   */
  createChannel = () => ({ send() {}, onOpen() {}, onMessage() {} });
  close(): void {
    this.connectionState = "closed";
    this.signalingState = "closed";
  }

  /** What the network did to it. Like the real ones it reports nothing once it is closed. */
  turn(state: string): void {
    if (this.connectionState === "closed") return;
    this.connectionState = state;
    this.events.onConnectionState?.(state);
  }
}

/** Everything that was opened, for tests that count what is left. */
export const fakeWebRtc = {
  connections: [] as FakeConnection[],
  /** Every track that was captured. */
  tracks: [] as MediaTrack[],
  /** Streams that were composed and still take memory. */
  composed: new Set<CallMediaStream>(),
  /** Phones turn the camera of a track, browsers capture another one. */
  turnsCameras: true,
  /** What the member allows, and when. */
  async permission(_wish: MediaWish): Promise<{ audio: boolean; video: boolean }> {
    return { audio: true, video: true };
  },
  // Reads the list through `fakeWebRtc` at each call, so it still works after a test has put a new
  // array there.
  liveTracks: () => fakeWebRtc.tracks.filter(({ readyState }) => readyState === "live"),
};

export function canCaptureScreen(): boolean {
  return true;
}

export async function captureScreen(): Promise<CallMediaStream> {
  const track = new FakeTrack("video");
  fakeWebRtc.tracks.push(track);
  return new FakeStream([track]);
}

/**
 * The new stream shares the given tracks, which therefore aren't entered in `tracks` a second
 * time.
 */
export function composeStream(tracks: readonly MediaTrack[]): CallMediaStream {
  const stream = new FakeStream([...tracks]);
  fakeWebRtc.composed.add(stream);
  return stream;
}

export function dissolveStream(stream: CallMediaStream): void {
  fakeWebRtc.composed.delete(stream);
}

/**
 * A kind has to be both wished for and allowed. A refused one is left out instead of causing an
 * error: with video refused, a wish for both gives a stream with one audio track.
 */
export async function captureMedia(wish: MediaWish): Promise<CallMediaStream> {
  const allowed = await fakeWebRtc.permission(wish);
  const kinds = (["audio", "video"] as const).filter((kind) => wish[kind] && allowed[kind]);
  const tracks = kinds.map((kind) => new FakeTrack(kind));
  fakeWebRtc.tracks.push(...tracks);
  return new FakeStream(tracks);
}

export function releaseStream(stream: CallMediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

/**
 * True means that the track itself now shows the other camera; false makes the caller capture a
 * new one.
 */
export async function turnCamera(): Promise<boolean> {
  return fakeWebRtc.turnsCameras;
}

export function createPeerConnection(
  configuration: PeerConfiguration,
  events: PeerConnectionEvents = {},
): PeerConnection {
  const connection = new FakeConnection(configuration, events);
  fakeWebRtc.connections.push(connection);
  return connection;
}
