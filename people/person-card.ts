import type { ContactRequest, Person, PersonContacts } from "./people-api";

import { AUDIENCE_STAGE_LABELS } from "@/contracts/audience-stages";

const ASHRAM_LABELS: Readonly<Record<NonNullable<Person["ashram"]>, string>> = {
  brahmachari: "Брахмачари",
  grihastha: "Грихастха",
  vanaprastha: "Ванапрастха",
  sannyasi: "Санньяси",
};

/** "any" tells nothing. */
const FORMAT_LABELS: Readonly<Record<Person["format"], string | null>> = {
  online: "Онлайн",
  offline: "Офлайн",
  any: null,
};

/** What members say of themselves in a line. An empty headline is one that they took away. */
export function personLine({ headline, statusLine }: Pick<Person, "headline" | "statusLine">): string {
  return headline ?? statusLine ?? "";
}

export function personPlace({ city, country }: Pick<Person, "city" | "country">): string {
  return [city, country].filter(Boolean).join(", ");
}

export type PersonFact = { label: string; value: string };

export function personFacts({
  ashram,
  format,
  spiritualStage,
  isVerifiedDevotee,
  languages,
}: Pick<Person, "ashram" | "format" | "spiritualStage" | "isVerifiedDevotee" | "languages">): PersonFact[] {
  // The badge says it already.
  const stage = isVerifiedDevotee && spiritualStage === "devotee" ? null : spiritualStage;
  const facts = [
    { label: "Ашрам", value: ashram && ASHRAM_LABELS[ashram] },
    { label: "Формат", value: FORMAT_LABELS[format] },
    { label: "Этап", value: stage && AUDIENCE_STAGE_LABELS[stage] },
    { label: "Языки", value: languages.join(", ") },
  ];
  return facts.flatMap(({ label, value }) => (value ? [{ label, value }] : []));
}

/** What the member can do with this person. */
export type PersonStep =
  | { kind: "own" }
  | { kind: "checking" }
  | { kind: "write"; contacts: PersonContacts }
  | { kind: "waiting" }
  | { kind: "ask" };

export function personStep({
  own,
  checking,
  contacts,
  request,
}: {
  own: boolean;
  /** It isn't known yet whether the member has asked before. */
  checking: boolean;
  contacts: PersonContacts | null | undefined;
  /** The member's own one to this person. */
  request: Pick<ContactRequest, "status" | "contacts"> | null;
}): PersonStep {
  if (own) return { kind: "own" };
  if (checking) return { kind: "checking" };
  const open = contacts ?? request?.contacts;
  if (open) return { kind: "write", contacts: open };
  return { kind: request?.status === "pending" ? "waiting" : "ask" };
}
