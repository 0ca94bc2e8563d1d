/*
 * Keeps the group calls in one array and changes them in place, telling the conversation's members
 * of what changed. start posts the card and passes on to join, while a wish to go, a move to
 * another call and the periodic check all end in leave, which closes a call when its last seat
 * goes. A new or lost seat and a changed state end in tell, which builds one view and gives it to
 * the event stream and to onEvent. Ended calls stay in the array until reset, so they can still be
 * found by id.
 */
import { randomUUID } from "node:crypto";

import { callDuration } from "@/calls/call-history";
import type { CallSignal } from "@/calls/call-records";
import { CHAT_GROUP_CALL_MAX_PARTICIPANTS, CHAT_GROUP_CALL_MAX_VIDEO } from "@/contracts/catalogue";
import type {
  GroupCall,
  GroupCallEvent,
  GroupCallParticipant,
  GroupSignal,
} from "@/group-calls/group-call-records";
import { withPlural } from "@/shell/text/plural";

import type { Portal } from "../../portal";
import { PortalError } from "../../server/portal-error";
import { SignalBox } from "../calls/signal-box";
import type { Chat } from "../chat/chat-actions";
import { canWrite, type StoredConversation, type StoredMessage } from "../chat/conversation-store";
import { groupCallCard } from "./call-card";

/**
 * heardAt is in epoch milliseconds and stays on the server, since view strips it; joinedAt goes
 * out as an ISO string.
 */
export type Seat = Omit<GroupCallParticipant, "user"> & { heardAt: number };

/**
 * isLive goes from true to false once and isn't set back. guests keeps those who have left, which
 * the final count and the choice of host rely on, while seats holds those present now.
 */
export type StoredGroupCall = {
  id: string;
  conversation: StoredConversation;
  /** The message that tells of the call. */
  note: StoredMessage;
  startedAt: string;
  isLive: boolean;
  /** By member, the earliest first. */
  seats: Map<string, Seat>;
  /** Everyone who has taken part so far. */
  guests: Set<string>;
  signals: SignalBox;
};

/**
 * Sharing a screen sets video too and doesn't remember the camera, so whoever ends it must say
 * what the camera does next.
 */
export type SeatChange =
  { muted: boolean } | { video: boolean } | { screen: true } | { screen: false; video: boolean };

type GroupCallsOptions = {
  /** Whoever isn't heard of for so long has lost the connection. */
  absenceMs: number;
  /** Told of everything that the member's own devices hear by the event stream. */
  onEvent: (userId: string, event: GroupCallEvent) => void;
  /** Whether the portal itself holds the member's place. */
  isHeld: (userId: string) => boolean;
};

export const ABSENCE_MS = 45_000;
const CHECK_MS = 1000;

/** What becomes of group calls, whoever acts: a member through the API or the portal itself. */
export class GroupCalls {
  private calls: StoredGroupCall[] = [];

  constructor(
    private readonly portal: Portal,
    private readonly chat: Chat,
    private readonly options: GroupCallsOptions,
  ) {}

  /**
   * Calls made elsewhere have no timer yet, and without one their silent members would stay
   * seated.
   */
  reset(calls: StoredGroupCall[]): void {
    this.calls = calls;
    for (const call of calls) this.watch(call);
  }

  /** Only members of the conversation may learn that there is such a call. */
  find(id: string, userId: string): StoredGroupCall {
    const call = this.calls.find((candidate) => candidate.id === id);
    if (!call || !this.isMember(call, userId)) throw new PortalError(404, "Звонок не найден");
    return call;
  }

  liveIn(conversationId: string): StoredGroupCall | null {
    return (
      this.calls.find(({ isLive, conversation }) => isLive && conversation.id === conversationId) ?? null
    );
  }

  /** The call that the member is in. */
  of(userId: string): StoredGroupCall | null {
    // An ended call has no seats, so isLive needn't be checked here.
    return this.calls.find(({ seats }) => seats.has(userId)) ?? null;
  }

  view({ id, conversation, isLive, seats }: StoredGroupCall): GroupCall {
    return {
      id,
      conversationId: conversation.id,
      status: isLive ? "live" : "ended",
      participants: [...seats].map(([userId, { heardAt: _, ...seat }]) => {
        const { name, avatarUrl = null } = this.portal.members.ref(userId);
        return { user: { id: userId, name, avatarUrl }, ...seat };
      }),
      maxParticipants: CHAT_GROUP_CALL_MAX_PARTICIPANTS,
      maxVideoParticipants: CHAT_GROUP_CALL_MAX_VIDEO,
    };
  }

  start(conversation: StoredConversation, userId: string): StoredGroupCall {
    if (conversation.kind !== "group") throw new PortalError(400, "Групповой звонок бывает только в группе");
    // A conversation has one live call at a time, so a second start becomes a join. Rights are
    // checked before the card is posted, so that a refusal leaves no message behind.
    const live = this.liveIn(conversation.id);
    if (live) return this.join(live, userId);
    this.checkRights(conversation, userId);
    const id = randomUUID();
    const call: StoredGroupCall = {
      id,
      conversation,
      note: this.chat.post(conversation, userId, { attachments: [groupCallCard(id)] }),
      startedAt: new Date().toISOString(),
      isLive: true,
      seats: new Map(),
      guests: new Set(),
      signals: new SignalBox(),
    };
    this.calls.push(call);
    this.watch(call);
    return this.join(call, userId);
  }

  join(call: StoredGroupCall, userId: string): StoredGroupCall {
    if (!call.isLive) throw new PortalError(409, "Звонок уже закончился");
    this.checkRights(call.conversation, userId);
    // This comes before the count of seats, so a member of a full call may join again. It renews
    // heardAt and tells nobody.
    const seat = call.seats.get(userId);
    if (seat) {
      seat.heardAt = Date.now();
      return call;
    }
    if (call.seats.size >= CHAT_GROUP_CALL_MAX_PARTICIPANTS) {
      throw new PortalError(409, `В звонке уже ${CHAT_GROUP_CALL_MAX_PARTICIPANTS} человека`);
    }
    // The old seat is given up after every refusal has been ruled out, so a failed join leaves the
    // member where they were.
    const other = this.of(userId);
    if (other) this.leave(other, userId);
    // The host is the first who ever took part. Somebody who leaves and returns is in guests
    // already, and comes back without that mark.
    call.seats.set(userId, newSeat(call.guests.size === 0));
    call.guests.add(userId);
    this.tell(call);
    return call;
  }

  leave(call: StoredGroupCall, userId: string): void {
    // A second leave finds no seat and stops here, so nobody is told twice.
    if (!call.seats.delete(userId)) return;
    call.signals.forget(userId);
    if (call.seats.size === 0) {
      // Must be set before tell, which picks between "updated" and "ended" by it.
      call.isLive = false;
      this.finishNote(call);
    }
    this.tell(call, userId);
  }

  heartbeat(call: StoredGroupCall, userId: string): void {
    const seat = call.seats.get(userId);
    if (seat) seat.heardAt = Date.now();
  }

  change(call: StoredGroupCall, userId: string, change: SeatChange): void {
    const seat = this.seatOf(call, userId);
    // Worked out before the seat is touched, so a refused change leaves it whole.
    const refusal = this.refusalOf(call, userId, change);
    if (refusal) throw new PortalError(409, refusal);
    Object.assign(seat, change);
    // A shared screen takes a place for a picture, whatever becomes of the camera.
    seat.video ||= seat.screen;
    this.tell(call);
  }

  /** A signal to somebody who has left comes late, and helps nobody. */
  signal(
    call: StoredGroupCall,
    fromUserId: string,
    toUserId: string,
    signal: CallSignal,
    clientSignalId: string,
  ): void {
    this.seatOf(call, fromUserId);
    if (!call.seats.has(toUserId)) return;
    const kept = call.signals.put(fromUserId, toUserId, signal, clientSignalId);
    if (kept) this.send(toUserId, { type: "group-call.signal", callId: call.id, ...kept });
  }

  signals(call: StoredGroupCall, userId: string, after: number): GroupSignal[] {
    return call.signals.after(userId, after);
  }

  private seatOf(call: StoredGroupCall, userId: string): Seat {
    const seat = call.seats.get(userId);
    if (!seat) throw new PortalError(409, "Вы не в этом звонке");
    return seat;
  }

  private refusalOf({ seats }: StoredGroupCall, userId: string, change: SeatChange): string | null {
    // The member's own place doesn't count against them. With three pictures on, one of the three
    // sees two others and may swap the camera for the screen, while a fourth sees three and is
    // refused.
    const others = [...seats].filter(([id]) => id !== userId);
    const isFull = others.filter(([, { video }]) => video).length >= CHAT_GROUP_CALL_MAX_VIDEO;
    if ("screen" in change && change.screen) {
      const sharer = others.find(([, { screen }]) => screen)?.[0];
      if (sharer !== undefined) return `Экран показывает ${this.portal.members.ref(sharer).name}`;
      return isFull ? "Все места под видео заняты — экран занимает место камеры" : null;
    }
    return "video" in change && change.video && isFull ? "В групповом видео могут участвовать трое" : null;
  }

  private checkRights(conversation: StoredConversation, userId: string): void {
    if (!canWrite(conversation, userId)) throw new PortalError(403, "В этой беседе вы не можете звонить");
  }

  private isMember({ conversation }: StoredGroupCall, userId: string): boolean {
    // Compares by identity, so a call must hold the very conversation object that the store has.
    return this.chat.store.of(userId).includes(conversation);
  }

  /** Takes out those whom nobody has heard of, and those who are no members any more. */
  private watch(call: StoredGroupCall): void {
    // Each check arranges the next while the call is live, so the chain stops by itself after the
    // end. Deleting from a Map during its own loop is well defined, so leave may be called inside
    // it.
    this.portal.later(CHECK_MS, () => {
      for (const [userId, { heardAt }] of call.seats) {
        // A held seat is exempt from silence but not from membership. With 45 000 ms allowed and a
        // check each second, a silent member goes about 45 to 46 seconds after the last sign.
        const isAbsent = !this.options.isHeld(userId) && Date.now() - heardAt >= this.options.absenceMs;
        if (isAbsent || !this.isMember(call, userId)) this.leave(call, userId);
      }
      if (call.isLive) this.watch(call);
    });
  }

  private finishNote({ id, conversation, note, startedAt, guests }: StoredGroupCall): void {
    // Whoever has deleted the message has deleted the card.
    if (note.deletedAt !== null) return;
    // A call of 90.5 seconds is stored as 91. The people counted are all who ever joined, not
    // those there at the end.
    const endedAt = new Date().toISOString();
    const people = withPlural(guests.size, "участник", "участника", "участников");
    const end = {
      durationSec: Math.round((Date.parse(endedAt) - Date.parse(startedAt)) / 1000),
      subtitle: `${callDuration({ answeredAt: startedAt, endedAt })} · ${people}`,
    };
    note.attachments = [groupCallCard(id, end)];
    this.chat.store.sendMessage("message.updated", conversation, note);
  }

  /** Who has just left hears of it, too, even if they left the conversation as well. */
  private tell(call: StoredGroupCall, ...left: string[]): void {
    const event = { type: call.isLive ? "group-call.updated" : "group-call.ended", call: this.view(call) };
    // The Set keeps a leaver who is still a member from hearing the same event twice.
    for (const userId of new Set([...call.conversation.members.keys(), ...left])) this.send(userId, event);
  }

  private send(userId: string, event: GroupCallEvent): void {
    this.portal.events.send(userId, () => event);
    // Runs inside the change that caused it, so a listener sees the call as it stands after that
    // change.
    this.options.onEvent(userId, event);
  }
}

/**
 * heardAt is the present even when joinedAt lies in the past; otherwise a seeded seat would count
 * as silent at the first check.
 */
export function newSeat(host: boolean, joinedAt = Date.now()): Seat {
  return {
    joinedAt: new Date(joinedAt).toISOString(),
    muted: false,
    video: false,
    screen: false,
    host,
    heardAt: Date.now(),
  };
}
