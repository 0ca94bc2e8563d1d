import type { GroupPeerLinkHandlers } from "../group-peer-link";
import type { PeerConnectionLink } from "./group-call-services";

import type { CallSignal } from "@/calls/call-records";
import { FakeStream } from "@/calls/connection/fake-webrtc";
import type { CallMediaStream, MediaTrack, VideoEncoding } from "@/platform/webrtc-types";

let offers = 0;

/** Agrees with the other side as a real connection does: by an offer and the answer to that very offer. */
export class FakeGroupLink implements PeerConnectionLink {
  isOpen = true;
  videoTrack: MediaTrack | null = null;
  encoding: VideoEncoding | null = null;
  degradation = "";
  level = 0;
  ownLevel = 0;
  /** The other end, once both have agreed. */
  partner: FakeGroupLink | null = null;
  private offer = "";
  private answered = "";

  constructor(
    readonly userId: string,
    readonly initiator: boolean,
    readonly microphone: CallMediaStream,
    private readonly handlers: GroupPeerLinkHandlers,
    private readonly all: Set<FakeGroupLink>,
  ) {
    all.add(this);
    handlers.onStateChange("connecting");
  }

  async makeOffer(): Promise<void> {
    offers += 1;
    this.offer = `offer ${offers}`;
    this.send({ kind: "sdp", sdp: { type: "offer", sdp: this.offer } });
    this.send({ kind: "candidate", candidate: null });
  }

  async restartIce(): Promise<void> {
    if (this.initiator && this.isOpen) await this.makeOffer();
  }

  async handleSignal(signal: CallSignal): Promise<void> {
    if (signal.kind !== "sdp" || !this.isOpen) return;
    const { type, sdp } = signal.sdp;
    if (type === "offer") {
      if (this.initiator) return;
      this.answered = sdp;
      return this.send({ kind: "sdp", sdp: { type: "answer", sdp } });
    }
    const other = [...this.all].find((each) => each.isOpen && each.answered === sdp);
    if (sdp !== this.offer || !other) return;
    this.partner = other;
    other.partner = this;
    for (const side of [this, other]) {
      side.handlers.onRemoteStream(new FakeStream());
      side.handlers.onStateChange("connected");
    }
  }

  private send(signal: CallSignal): void {
    if (this.isOpen) this.handlers.onSignal(signal);
  }

  /** The network between both ends is gone. */
  lose(): void {
    for (const side of [this, this.partner]) {
      if (side?.isOpen) side.handlers.onStateChange("reconnecting");
    }
    if (this.partner) this.partner.partner = null;
    this.partner = null;
  }

  async setVideoTrack(track: MediaTrack | null): Promise<void> {
    await Promise.resolve();
    this.videoTrack = track;
  }

  async applyVideoEncoding(encoding: VideoEncoding, degradation = ""): Promise<void> {
    this.encoding = encoding;
    this.degradation = degradation;
  }

  audioLevel = async () => this.level;
  ownAudioLevel = async () => this.ownLevel;

  async videoDiagnostics() {
    const stats = { outbound: null, inbound: null };
    const { initiator } = this;
    const state = {
      connectionState: "connected",
      transceiver: null,
      sendingTrack: false,
      remoteTrack: false,
    };
    return { initiator, ...state, stats };
  }

  close(): void {
    if (!this.isOpen) return;
    this.isOpen = false;
    this.lose();
  }
}
