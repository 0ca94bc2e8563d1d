import type { CallSignal, IceServer } from "../call-records";
import { describeIceServerForLog, normalizeIceServers, parseCandidate } from "./ice-servers";
import { decideSdpApply } from "./signalling";

import { createPeerConnection } from "@/platform/webrtc";
import type {
  CallMediaStream,
  IceCandidate,
  MediaTrack,
  PeerConfiguration,
  PeerConnection,
  SessionDescription,
} from "@/platform/webrtc-types";

const DISCONNECT_TIMEOUT_MS = 15_000;

export type PeerLinkHandlers = {
  /** Has to reach the other side. */
  onSignal(signal: CallSignal): void;
  onTrack(track: MediaTrack, streams: readonly CallMediaStream[]): void;
  /** The other side's offer is taken, and the answer still open to what this side wants to send. */
  onOffer?(): void;
  onConnected(): void;
  /** It may come back by itself. */
  onDisconnected(): void;
  /** It stayed away for too long. */
  onFailed(): void;
};

/**
 * The connection to one other member, kept up through changes of the network. The side that initiates makes every
 * offer, the other one answers.
 */
export class PeerLink {
  readonly connection: PeerConnection;
  private isClosed = false;
  /** Candidates that came before anything they could belong to. */
  private pending: IceCandidate[] = [];
  private remoteSet = false;
  private restartingIce = false;
  private sentCandidates = 0;
  private disconnectTimer: ReturnType<typeof setTimeout> | undefined;
  private turn: Promise<unknown> = Promise.resolve();
  /** Those who would wait for ever once it is closed. */
  private readonly waiting = new Set<() => void>();

  constructor(
    servers: readonly IceServer[],
    private readonly initiator: boolean,
    private readonly handlers: PeerLinkHandlers,
  ) {
    const configuration: PeerConfiguration = {
      iceServers: normalizeIceServers(servers),
      continualGatheringPolicy: "gather_continually",
    };
    logConfiguration(configuration);
    this.connection = createPeerConnection(configuration, {
      onCandidate: (candidate) => this.sendCandidate(candidate),
      onTrack: (track, streams) => handlers.onTrack(track, streams),
      onConnectionState: (state) => this.followConnection(state),
    });
  }

  get closed(): boolean {
    return this.isClosed;
  }

  makeOffer(): Promise<void> {
    return this.inTurn(async () => this.describe(await this.connection.createOffer()));
  }

  /** Never fails. */
  async restartIce(): Promise<void> {
    if (!this.initiator || this.restartingIce) return;
    this.restartingIce = true;
    try {
      await this.inTurn(async () => {
        const { signalingState, localDescription } = this.connection;
        // An offer may have been lost with the network. A second one, different, could get the answer to the first.
        if (signalingState === "have-local-offer" && localDescription) {
          this.handlers.onSignal({ kind: "sdp", sdp: localDescription });
        } else {
          await this.describe(await this.connection.createOffer({ iceRestart: true }));
        }
      });
    } catch {
      // The outage has its own time limit.
    } finally {
      this.restartingIce = false;
    }
  }

  /** Fails when a description can't be applied; what comes after it is taken all the same. */
  async handleSignal(signal: CallSignal): Promise<void> {
    if (signal.kind === "sdp") await this.inTurn(() => this.applyDescription(signal.sdp));
    if (signal.kind === "candidate") await this.inTurn(() => this.applyCandidate(signal.candidate));
  }

  /** No handler is called any more. */
  close(): void {
    if (this.isClosed) return;
    this.isClosed = true;
    clearTimeout(this.disconnectTimer);
    this.connection.close();
    for (const giveUp of this.waiting) giveUp();
  }

  /** Closing ends the wait without a result: a closed connection may leave what it was asked for unanswered. */
  async whileOpen<T>(operation: () => Promise<T>): Promise<T | undefined> {
    if (this.isClosed) return undefined;
    let giveUp = () => {};
    const end = new Promise<undefined>((resolve) => (giveUp = () => resolve(undefined)));
    this.waiting.add(giveUp);
    try {
      return await Promise.race([operation(), end]);
    } finally {
      this.waiting.delete(giveUp);
    }
  }

  /**
   * A description takes several steps, and whatever came between them would meet a connection that is half agreed
   * on.
   */
  private inTurn(step: () => Promise<void>): Promise<void> {
    const outcome = this.turn.then(() => (this.isClosed ? undefined : step()));
    this.turn = outcome.catch(() => undefined);
    return this.whileOpen(() => outcome);
  }

  private async describe(sdp: SessionDescription): Promise<void> {
    await this.connection.setLocalDescription(sdp);
    if (!this.isClosed) this.handlers.onSignal({ kind: "sdp", sdp });
  }

  private async applyDescription(description: SessionDescription): Promise<void> {
    const { signalingState } = this.connection;
    const decision = decideSdpApply(description.type, signalingState);
    if (decision !== "apply") {
      console.warn(
        `[calls] ${description.type} проигнорирован: signalingState=${signalingState} (${decision})`,
      );
      return;
    }
    await this.connection.setRemoteDescription(description);
    this.remoteSet = true;
    try {
      if (description.type === "offer") {
        this.handlers.onOffer?.();
        await this.describe(await this.connection.createAnswer());
      }
    } finally {
      const held = this.pending;
      this.pending = [];
      for (const candidate of held) await this.applyCandidate(candidate);
    }
  }

  /** Null, the end of the candidates, tells nothing that is needed. */
  private async applyCandidate(candidate: IceCandidate | null): Promise<void> {
    if (!candidate) return;
    if (!this.remoteSet) this.pending.push(candidate);
    // One way less: others may do.
    else await this.connection.addIceCandidate(candidate).catch(() => undefined);
  }

  private sendCandidate(candidate: IceCandidate | null): void {
    if (candidate) {
      this.sentCandidates += 1;
      const type = parseCandidate(candidate.candidate)?.type ?? "unknown";
      console.warn("[calls] local ICE candidate", { type, sent: this.sentCandidates });
    } else {
      console.warn("[calls] local ICE gathering: конец сбора (candidate=null)", {
        sent: this.sentCandidates,
      });
    }
    this.handlers.onSignal({ kind: "candidate", candidate });
  }

  private followConnection(state: string): void {
    if (state === "connected") {
      this.clearDisconnectTimer();
      this.handlers.onConnected();
    }
    if (state === "failed") void this.restartIce();
    if (state === "disconnected" || state === "failed") {
      this.handlers.onDisconnected();
      this.armDisconnectTimer();
    }
  }

  /** Counts from the first loss of an outage. */
  private armDisconnectTimer(): void {
    if (this.isClosed) return;
    this.disconnectTimer ??= setTimeout(() => {
      this.disconnectTimer = undefined;
      if (this.connection.connectionState !== "connected") this.handlers.onFailed();
    }, DISCONNECT_TIMEOUT_MS);
  }

  private clearDisconnectTimer(): void {
    clearTimeout(this.disconnectTimer);
    this.disconnectTimer = undefined;
  }
}

/** Neither addresses nor secrets: logs travel. */
function logConfiguration({ iceServers, continualGatheringPolicy }: PeerConfiguration): void {
  console.warn("[calls] RTCPeerConnection: конфигурация iceServers", {
    count: iceServers.length,
    servers: iceServers.map(describeIceServerForLog),
    iceTransportPolicy: "не переопределён (умолчание платформы)",
    bundlePolicy: "не переопределён (умолчание платформы)",
    continualGatheringPolicy,
  });
}
