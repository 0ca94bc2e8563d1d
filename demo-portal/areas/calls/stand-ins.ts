import { randomUUID } from "node:crypto";

import type { CallEvent, CallSignal, ChatCallKind } from "@/calls/call-records";

import type { Portal } from "../../portal";
import type { StoredConversation } from "../chat/conversation-store";
import type { Calls, StoredCall } from "./call-actions";
import { EchoPeer } from "./echo-peer";

const PICK_UP_MS = 2500;
const CHECK_MS = 5000;
const RETRY_MS = 10_000;
const GIVE_UP_MS = 20_000;

/** Takes the part of members whom nobody is signed in as: whoever talks to them hears themselves. */
export class StandIns {
  private readonly peers = new Map<string, EchoPeer>();
  private readonly started = new Set<string>();

  constructor(
    private readonly portal: Portal,
    private readonly calls: Calls,
    private readonly isAlone: (userId: string) => boolean,
  ) {}

  /** An incoming call that nobody has to start. */
  call(conversation: StoredConversation, callerId: string, kind: ChatCallKind): StoredCall {
    const call = this.calls.start(conversation, callerId, kind);
    this.started.add(call.id);
    return call;
  }

  /** Hears what the member's own phone would hear. */
  hear(userId: string, event: CallEvent): void {
    if (event.type === "call.signal") {
      this.peers.get(userId)?.take(event.signal);
      return;
    }
    const { id, caller, callee } = event.call;
    switch (event.type) {
      case "call.ringing":
        // Whether to pick up is decided in pickUp, when the time has passed, not here.
        if (userId === callee.id) this.portal.later(PICK_UP_MS, () => this.pickUp(id, userId));
        break;
      case "call.accepted":
        // delete is true just once for an id, so a repeated event can't bring a second peer and a
        // second offer.
        if (userId === caller.id && this.started.delete(id)) {
          this.join(this.calls.find(id, userId), userId).offer();
        }
        break;
      case "call.ended":
        this.leave(userId);
    }
  }

  isTalking(userId: string): boolean {
    return this.peers.has(userId);
  }

  leaveAll(): void {
    this.started.clear();
    for (const userId of [...this.peers.keys()]) this.leave(userId);
  }

  private pickUp(callId: string, userId: string): void {
    const call = this.calls.find(callId, userId);
    // Things may have changed in those 2.5 seconds: the call is over, or somebody has signed in as
    // the member and can answer in person.
    if (call.status !== "ringing" || !this.isAlone(userId)) return;
    // The peer has to be in the map before the call is accepted, because hear drops signals for a
    // member without one.
    this.join(call, userId);
    this.calls.accept(call, userId);
  }

  private join(call: StoredCall, userId: string): EchoPeer {
    // Each signal gets a new id, so a repeated offer isn't taken for one that has already arrived.
    const peer = new EchoPeer(call.kind, (signal: CallSignal) =>
      this.calls.signal(call, userId, signal, randomUUID()),
    );
    this.peers.set(userId, peer);
    this.watch(call, userId, peer);
    return peer;
  }

  private leave(userId: string): void {
    this.peers.get(userId)?.close();
    this.peers.delete(userId);
  }

  /** As a phone does: it tries again when the other side falls silent, and gives up in the end. */
  private watch(call: StoredCall, userId: string, peer: EchoPeer): void {
    this.portal.later(CHECK_MS, () => {
      // Ends the chain of checks once the member has left or has another peer from a later call.
      if (this.peers.get(userId) !== peer) return;
      const silentMs = Date.now() - peer.heardAt;
      // heardAt starts at the creation of the peer, so a call in which nothing ever arrives ends
      // too. Checks come about every 5 s: beyond 10 s of silence the caller's end offers anew,
      // beyond 20 s the call is ended.
      if (silentMs > GIVE_UP_MS) {
        this.calls.end(call, userId, true);
        return;
      }
      if (silentMs > RETRY_MS && userId === call.callerId) peer.offer();
      this.watch(call, userId, peer);
    });
  }
}
