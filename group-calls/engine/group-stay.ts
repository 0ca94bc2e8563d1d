import type { GroupCall } from "../group-call-records";
import { followSeat, takeSeat, type OwnSeat } from "../own-seat";
import type { GroupCallMember, GroupCallMedia, PeerConnectionLink } from "./group-call-services";

import type { CallSignal, IceServer } from "@/calls/call-records";
import { sendWithRetry, SignalSendQueue } from "@/calls/connection/signalling";
import { createPauses, type Pauses } from "@/calls/engine/pauses";
import type { CallMediaStream, MediaTrack } from "@/platform/webrtc-types";

/** The connection to one other member, as long as they stay. */
export type Peer = {
  readonly link: PeerConnectionLink;
  /** Whoever leaves and comes back needs a new connection. Null while only an offer has told of them. */
  joinedAt: number | null;
  /** What they were last told of the member's picture. */
  announced: boolean | null;
  send(signal: CallSignal): void;
  close(): void;
};

const REQUEST_LIMIT_MS = 6000;

/**
 * One stay in a group call, from the press that leads into it, with everything that it opens. Once it is over, it
 * does nothing any more, and whatever the phone or the server answers late is let go.
 */
export class GroupCallStay {
  readonly pauses: Pauses = createPauses();
  readonly peers = new Map<string, Peer>();
  /** Null until the server has let the member in. */
  seat: OwnSeat | null = null;
  iceServers: readonly IceServer[] = [];
  microphone: CallMediaStream | null = null;
  /** The record whose members have their connections. */
  planned: GroupCall | null = null;
  /** The picture that every connection carries. */
  videoTrack: MediaTrack | null = null;
  private readonly streams = new Set<CallMediaStream>();
  private retired: CallMediaStream[] = [];
  private readonly flags = new SignalSendQueue();
  private question: Promise<unknown> | null = null;
  /** What the event stream told of calls before the server had let the member in. */
  private early: GroupCall[] = [];

  constructor(
    readonly member: GroupCallMember,
    private readonly media: Pick<GroupCallMedia, "releaseStream">,
  ) {}

  get isOver(): boolean {
    return this.pauses.ended;
  }

  get callId(): string | null {
    return this.seat?.call.id ?? null;
  }

  /** The server has let the member in. What the event stream has told since then is newer. */
  enter(call: GroupCall): void {
    if (this.seat) return;
    this.seat = takeSeat(call, this.member.selfId);
    this.early.forEach((record) => this.follow(record));
    this.early = [];
  }

  /** Takes a record of the event stream, or an answer about the member's own place. */
  follow(record: GroupCall, isAnswer = false): void {
    if (!this.seat) this.early.push(record);
    else if (record.id === this.callId) {
      this.seat = followSeat(this.seat, record, this.member.selfId, isAnswer);
    }
  }

  /** For a question about the call's record. Signals wait for its answer: it tells whose connections are still good. */
  async asking(question: Promise<void>): Promise<void> {
    this.question = question;
    try {
      await question;
    } finally {
      if (this.question === question) this.question = null;
    }
  }

  /** Null when nothing is being asked. */
  get answer(): Promise<unknown> | null {
    return this.question;
  }

  /** Gives nothing when the member has allowed it too late. */
  async capture(request: Promise<CallMediaStream>): Promise<CallMediaStream | null> {
    const stream = await request;
    this.streams.add(stream);
    if (!this.isOver) return stream;
    this.release(stream);
    return null;
  }

  release(stream: CallMediaStream): void {
    if (this.streams.delete(stream)) this.media.releaseStream(stream);
  }

  /** For a stream whose track is still sent: it is released as soon as no connection carries it. */
  retire(stream: CallMediaStream): void {
    this.retired.push(stream);
  }

  /** Done when no connection carries the former track any more. */
  async sendVideo(track: MediaTrack | null): Promise<void> {
    this.videoTrack = track;
    await Promise.all([...this.peers.values()].map(({ link }) => link.setVideoTrack(track)));
    for (const stream of this.retired.splice(0)) this.release(stream);
  }

  /**
   * Asks the server to change what the others see of the member: one thing after the other, so that the last one
   * counts. Fails when it is refused, or when the stay is over by then.
   */
  ask(request: (callId: string) => Promise<unknown>): Promise<void> {
    return this.flags.enqueue(() => this.attempt(request));
  }

  /** The same for what the member has done already. It is tried again, and never fails. */
  tell(request: (callId: string) => Promise<unknown>): void {
    void this.flags.enqueue(() => sendWithRetry(() => this.attempt(request), undefined, this.pauses.wait));
  }

  private async attempt(request: (callId: string) => Promise<unknown>): Promise<void> {
    const { callId } = this;
    if (callId !== null && !this.isOver) await this.pauses.within(REQUEST_LIMIT_MS, request(callId));
    if (this.isOver) throw new Error("The call is over");
  }

  end(): void {
    if (this.isOver) return;
    this.pauses.end();
    for (const peer of this.peers.values()) peer.close();
    this.peers.clear();
    for (const stream of [...this.streams]) this.release(stream);
    this.microphone = null;
    this.videoTrack = null;
  }
}
