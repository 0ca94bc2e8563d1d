import type { PeerState } from "./group-call-state";
import { localAudioLevel, remoteAudioLevel } from "./speaking";
import { videoStatsDigest, type VideoDiagnostics } from "./video-diagnostics";

import type { CallSignal, IceServer } from "@/calls/call-records";
import { DEGRADATION_PREFERENCE, withVideoEncoding } from "@/calls/connection/call-media";
import { PeerLink } from "@/calls/connection/peer-link";
import { playRemoteTrack } from "@/platform/remote-sound";
import { composeStream, dissolveStream } from "@/platform/webrtc";
import type {
  CallMediaStream,
  DegradationPreference,
  MediaTrack,
  StatsEntry,
  Transceiver,
  VideoEncoding,
} from "@/platform/webrtc-types";

export type GroupPeerLinkHandlers = {
  /** Has to reach the other member. */
  onSignal(signal: CallSignal): void;
  /** The other member's picture, in a new stream each time that its track changes. */
  onRemoteStream(stream: CallMediaStream): void;
  onStateChange(state: PeerState): void;
};

const REPEAT_MS = 10_000;

/**
 * The connection to one other member of a group call: sound both ways from the start, and room for one picture each
 * way, which comes and goes without a new agreement. Once it is closed it does nothing and tells nothing.
 */
export class GroupPeerLink {
  private readonly link: PeerLink;
  private video: Transceiver | null = null;
  private wantedTrack: MediaTrack | null = null;
  private wantedEncoding: VideoEncoding | null = null;
  private wantedDegradation = DEGRADATION_PREFERENCE;
  private remoteTracks: MediaTrack[] = [];
  private remoteVideo: CallMediaStream | null = null;
  private silence = () => {};
  private readonly repeats: ReturnType<typeof setInterval> | undefined;

  constructor(
    readonly userId: string,
    servers: readonly IceServer[],
    readonly initiator: boolean,
    localAudio: CallMediaStream,
    private readonly handlers: GroupPeerLinkHandlers,
  ) {
    this.link = new PeerLink(servers, initiator, {
      onSignal: (signal) => handlers.onSignal(signal),
      onTrack: (track) => this.receive(track),
      onOffer: () => this.adoptVideo(),
      onConnected: () => handlers.onStateChange("connected"),
      onDisconnected: () => handlers.onStateChange("reconnecting"),
      onFailed: () => handlers.onStateChange("failed"),
    });
    const { connection } = this.link;
    for (const track of localAudio.getAudioTracks()) connection.addTrack(track, localAudio);
    if (initiator) {
      this.video = connection.addVideo(localAudio);
      this.repeats = setInterval(() => this.repeatOffer(), REPEAT_MS);
    }
    handlers.onStateChange("connecting");
  }

  async makeOffer(): Promise<void> {
    if (this.initiator) await this.link.makeOffer();
  }

  /** Looks for a new way to the other member. Only the side that offers can, and it never fails. */
  restartIce(): Promise<void> {
    return this.link.restartIce();
  }

  handleSignal(signal: CallSignal): Promise<void> {
    return this.link.handleSignal(signal);
  }

  /** Done when the former track is no longer sent. */
  async setVideoTrack(track: MediaTrack | null): Promise<void> {
    this.wantedTrack = track;
    await this.pushTrack();
  }

  async applyVideoEncoding(
    encoding: VideoEncoding,
    degradation: DegradationPreference = DEGRADATION_PREFERENCE,
  ): Promise<void> {
    this.wantedEncoding = encoding;
    this.wantedDegradation = degradation;
    await this.pushEncoding();
  }

  /** How loud the other member is, from 0 to 1. */
  async audioLevel(): Promise<number> {
    return remoteAudioLevel(await this.statsEntries());
  }

  /** How loud the member is, as this connection sends it. */
  async ownAudioLevel(): Promise<number> {
    return localAudioLevel(await this.statsEntries());
  }

  async videoDiagnostics(): Promise<VideoDiagnostics> {
    const stats = videoStatsDigest(await this.statsEntries());
    const { video, link } = this;
    return {
      initiator: this.initiator,
      connectionState: link.closed ? "closed" : link.connection.connectionState,
      transceiver: video && {
        mid: video.mid,
        direction: video.direction,
        current: video.currentDirection,
      },
      sendingTrack: video !== null && this.wantedTrack !== null,
      remoteTrack: this.remoteTracks.length > 0,
      stats,
    };
  }

  close(): void {
    if (this.link.closed) return;
    clearInterval(this.repeats);
    this.silence();
    if (this.remoteVideo) dissolveStream(this.remoteVideo);
    this.remoteVideo = null;
    this.remoteTracks = [];
    this.link.close();
  }

  /** An offer or its answer that got lost on the way would leave two members who never hear each other. */
  private repeatOffer(): void {
    const { signalingState, connectionState } = this.link.connection;
    const isStuck = connectionState === "new" || connectionState === "failed";
    if (isStuck || signalingState === "have-local-offer") void this.restartIce();
  }

  private receive(track: MediaTrack): void {
    if (track.kind === "audio") {
      this.silence();
      this.silence = playRemoteTrack(track);
    }
    const tracks = mergeRemoteTrack(this.remoteTracks, track, ["video"]);
    if (!tracks) return;
    const former = this.remoteVideo;
    this.remoteTracks = tracks;
    this.remoteVideo = composeStream(tracks);
    if (former) dissolveStream(former);
    this.handlers.onRemoteStream(this.remoteVideo);
  }

  /** The side that answers sends its picture where the offer has made room for it. */
  private adoptVideo(): void {
    if (this.initiator) return;
    const transceivers = this.link.connection.getTransceivers();
    const pick = pickVideoTransceiver(transceivers);
    const video = pick && transceivers[pick.index];
    if (!video) return;
    if (pick.direction) video.setDirection(pick.direction);
    if (video.mid === this.video?.mid) return;
    this.video = video;
    void this.pushTrack();
    void this.pushEncoding();
  }

  private async pushTrack(): Promise<void> {
    const { video, wantedTrack } = this;
    if (!video) return;
    // Whoever has left in the meantime gets nothing anyway.
    await this.link.whileOpen(() => video.sender.replaceTrack(wantedTrack)).catch(() => undefined);
  }

  private async pushEncoding(): Promise<void> {
    const { video, wantedEncoding, wantedDegradation } = this;
    if (!video || !wantedEncoding) return;
    try {
      await this.link.whileOpen(async () => {
        const parameters = withVideoEncoding(video.sender.getParameters(), wantedEncoding, wantedDegradation);
        if (parameters) await video.sender.setParameters(parameters);
      });
    } catch {
      // The picture goes on as it was.
    }
  }

  private async statsEntries(): Promise<StatsEntry[]> {
    try {
      const report = await this.link.whileOpen(() => this.link.connection.getStats());
      return [...(report?.values() ?? [])];
    } catch {
      return [];
    }
  }
}

/** The tracks with the new one in the place of the former one of its kind; null when it changes nothing. */
export function mergeRemoteTrack<Track extends { id: string; kind: string }>(
  current: readonly Track[],
  track: Track | null | undefined,
  kinds: readonly string[],
): Track[] | null {
  if (!track || !kinds.includes(track.kind) || current.some(({ id }) => id === track.id)) return null;
  return [...current.filter(({ kind }) => kind !== track.kind), track];
}

type TransceiverSummary = Pick<Transceiver, "kind" | "mid" | "stopped" | "direction">;

/** Where pictures go both ways, with the direction that is still to be set for it. */
export function pickVideoTransceiver(
  transceivers: readonly TransceiverSummary[],
): { index: number; direction: "sendrecv" | null } | null {
  const index = transceivers.findIndex(({ kind, mid, stopped }) => kind === "video" && mid && !stopped);
  if (index < 0) return null;
  return { index, direction: transceivers[index]?.direction === "sendrecv" ? null : "sendrecv" };
}
