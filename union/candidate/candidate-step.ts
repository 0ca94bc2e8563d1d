import { ANSWERED } from "../lists/connection-lists";
import type { UnionUserCard } from "../records";

type Connection = NonNullable<UnionUserCard["connection"]>;

/** The one thing that the viewer can do with this member now. */
export type CandidateStep =
  | { kind: "own" }
  | { kind: "write" }
  | { kind: "waiting" }
  | { kind: "answer"; request: Connection }
  | { kind: "connect" };

export function candidateStep({ connection }: UnionUserCard, own: boolean): CandidateStep {
  if (own) return { kind: "own" };
  if (connection?.status === "accepted") return { kind: "write" };
  if (connection?.status !== "pending") return { kind: "connect" };
  return connection.direction === "outgoing" ? { kind: "waiting" } : { kind: "answer", request: connection };
}

/** What an answered request has made of the card, for when the portal can't be asked. */
export function afterAction(card: UnionUserCard, action: "connect" | "accept" | "decline"): UnionUserCard {
  const { connection } = card;
  if (action !== "connect") {
    return { ...card, connection: connection && { ...connection, status: ANSWERED[action] } };
  }
  const sent = { status: "pending", direction: "outgoing", isSuperlike: false, message: null } as const;
  // Nobody asks for an own request by its id.
  return { ...card, myDecision: "like", connection: { id: connection?.id ?? "", ...sent } };
}
