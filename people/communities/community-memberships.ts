import type { CommunityMembership } from "./communities-api";

/** The member's primary community first, the others by name. */
export function sortMemberships(list: readonly CommunityMembership[]): CommunityMembership[] {
  const { compare } = new Intl.Collator("ru");
  return [...list].sort(
    (one, other) => Number(other.isPrimary) - Number(one.isPrimary) || compare(one.name, other.name),
  );
}

type ShownCommunity = Pick<CommunityMembership, "id" | "name" | "kind" | "city" | "isVerified">;

/** The way to a community's conversations, with what its screen shows before they have loaded. */
export function communityRoute({ id, name, kind, city, isVerified }: ShownCommunity) {
  return {
    pathname: "/communities/[id]",
    params: { id, name, kind: kind ?? "", city: city ?? "", isVerified: isVerified ? "1" : "" },
  } as const;
}
