import type { GroupCall } from "./group-call-records";

/** Whom the member keeps a connection with, in the order in which they joined. */
export type PeerPlan = {
  peers: string[];
  /** The member makes the offer to them; the others make it to the member. */
  offerTo: string[];
  gone: string[];
  added: string[];
};

/**
 * Of any two members the later one offers. Every device has to see the same order, whatever its language, or a pair
 * waits for each other.
 */
export function planPeers(
  { participants }: Pick<GroupCall, "participants">,
  selfId: string,
  linked: readonly string[] = [],
): PeerPlan {
  const order = participants
    .map(({ user, joinedAt }) => ({ id: user.id, at: Date.parse(joinedAt) }))
    .sort((a, b) => a.at - b.at || a.id.localeCompare(b.id, "en"))
    .map(({ id }) => id);
  const place = order.indexOf(selfId);
  if (place < 0) return { peers: [], offerTo: [], gone: [...linked], added: [] };
  const peers = order.filter((id) => id !== selfId);
  return {
    peers,
    offerTo: order.slice(0, place),
    gone: linked.filter((id) => !peers.includes(id)),
    added: peers.filter((id) => !linked.includes(id)),
  };
}
