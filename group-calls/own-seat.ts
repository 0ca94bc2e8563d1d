import type { GroupCall } from "./group-call-records";

import { keepSame } from "@/shell/live/keep-same";

/** The member's place in a call, as the server's records tell of it. */
export type OwnSeat = {
  /** The newest record. */
  call: GroupCall;
  /** Tells this place from one that the member had before, or takes on another phone. */
  joinedAt: number | null;
  /** The event stream has caught up with the member's entry: from now on a record without the place counts. */
  isConfirmed: boolean;
  isLost: boolean;
};

function joinedAtIn({ participants }: GroupCall, selfId: string): number | null {
  const own = participants.find(({ user }) => user.id === selfId);
  return own ? Date.parse(own.joinedAt) : null;
}

export function takeSeat(call: GroupCall, selfId: string): OwnSeat {
  return { call, joinedAt: joinedAtIn(call, selfId), isConfirmed: false, isLost: false };
}

/**
 * The place after a record of the event stream, or an answer that was asked for while the place was held. Records
 * from before the entry may come after it: they would put the member out again.
 */
export function followSeat(seat: OwnSeat, record: GroupCall, selfId: string, isAnswer = false): OwnSeat {
  const isLive = record.status === "live";
  const isHeld = isLive && seat.joinedAt !== null && joinedAtIn(record, selfId) === seat.joinedAt;
  if (isLive && !isHeld && !isAnswer && !seat.isConfirmed) return seat;
  return {
    ...seat,
    call: keepSame(seat.call, record),
    isConfirmed: seat.isConfirmed || !isAnswer,
    isLost: !isHeld,
  };
}
