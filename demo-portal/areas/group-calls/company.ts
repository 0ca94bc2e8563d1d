import { randomUUID } from "node:crypto";

import { CHAT_GROUP_CALL_MAX_VIDEO } from "@/contracts/catalogue";
import type { GroupCall, GroupCallEvent } from "@/group-calls/group-call-records";
import { planPeers } from "@/group-calls/peer-planning";

import type { Portal } from "../../portal";
import { PortalPeer } from "../calls/portal-peer";
import { appear, filmed } from "./appearance";
import type { GroupCalls, StoredGroupCall } from "./group-call-actions";

const COME_MS = 2500;
const FOLLOW_MS = 1000;

type Place = {
  call: StoredGroupCall;
  /** Came to keep somebody company, and leaves with them. */
  isGuest: boolean;
  /** By the member at the other end. */
  peers: Map<string, PortalPeer>;
};

/** Takes the part of members whom nobody is signed in as, so that a single window can show a group. */
export class Company {
  private readonly places = new Map<string, Place>();

  constructor(
    private readonly portal: Portal,
    private readonly calls: GroupCalls,
    private readonly isAlone: (userId: string) => boolean,
  ) {}

  /** The member stays in the call for good. */
  hold(call: StoredGroupCall, userId: string): void {
    this.places.set(userId, { call, isGuest: false, peers: new Map() });
  }

  /** Whoever signs in as a guest takes over. */
  holds(userId: string): boolean {
    const place = this.places.get(userId);
    return place !== undefined && (!place.isGuest || this.isAlone(userId));
  }

  /** Hears what the member's own phone would hear. */
  hear(userId: string, event: GroupCallEvent): void {
    const place = this.places.get(userId);
    if (!("call" in event)) {
      place?.peers.get(event.fromUserId)?.take(event.signal);
    } else if (place?.call.id === event.call.id) {
      this.follow(place, userId, event.call);
    } else if (!place && this.isMissed(userId, event.call)) {
      this.portal.later(COME_MS, () => this.come(userId, event.call.conversationId));
    }
  }

  leaveAll(): void {
    for (const place of this.places.values()) hangUp(place);
    this.places.clear();
  }

  /** A visitor sits there alone. */
  private isMissed(userId: string, { participants }: GroupCall): boolean {
    const [first, ...others] = participants;
    if (!first || others.length > 0 || first.user.id === userId) return false;
    return !this.places.has(first.user.id) && this.isAlone(userId);
  }

  private come(userId: string, conversationId: string): void {
    const call = this.calls.liveIn(conversationId);
    if (!call || this.places.has(userId) || !this.isMissed(userId, this.calls.view(call))) return;
    this.places.set(userId, { call, isGuest: true, peers: new Map() });
    this.calls.join(call, userId);
  }

  private follow(place: Place, userId: string, { participants }: GroupCall): void {
    if (!participants.some(({ user }) => user.id === userId)) {
      hangUp(place);
      this.places.delete(userId);
      return;
    }
    // The portal's own members needn't hear each other.
    const heard = participants.filter(({ user }) => user.id === userId || !this.places.has(user.id));
    this.connect(place, userId, heard);
    if (place.isGuest) this.portal.later(FOLLOW_MS, () => this.doAsOthersDo(place.call, userId));
  }

  /** A guest has the camera on when another one has, and goes with the last of the others. */
  private doAsOthersDo(call: StoredGroupCall, userId: string): void {
    const seat = call.seats.get(userId);
    if (!seat) return;
    const others = [...call.seats].filter(([id]) => !this.places.has(id));
    const cameras = others.filter(([, { video }]) => video).length;
    // The last place for a picture is left to them.
    const video = cameras > 0 && cameras < CHAT_GROUP_CALL_MAX_VIDEO - 1;
    if (others.length === 0) this.calls.leave(call, userId);
    else if (seat.video !== video) this.calls.change(call, userId, { video });
  }

  private connect(place: Place, userId: string, participants: GroupCall["participants"]): void {
    const { peers } = place;
    const { gone, added, offerTo } = planPeers({ participants }, userId, [...peers.keys()]);
    for (const id of gone) {
      peers.get(id)?.close();
      peers.delete(id);
    }
    for (const id of added) {
      const peer = this.createPeer(place, userId, id);
      peers.set(id, peer);
      if (offerTo.includes(id)) peer.offer();
    }
  }

  private createPeer({ call }: Place, userId: string, otherId: string): PortalPeer {
    return new PortalPeer({
      sound: "usePCMU",
      furnish: (connection, werift) =>
        appear(connection, werift, userId, () => {
          const { muted = true, video = false, screen = false } = call.seats.get(userId) ?? {};
          return { muted, picture: video ? filmed(screen ? "screen" : userId) : null };
        }),
      send: (signal) => this.calls.signal(call, userId, otherId, signal, randomUUID()),
    });
  }
}

function hangUp({ peers }: Place): void {
  for (const peer of peers.values()) peer.close();
}
