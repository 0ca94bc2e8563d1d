/*
 * Registers the member routes for finding communities, listing one's own and founding a new one.
 * Search reads the confirmed communities, while the personal list keeps memberships and pending
 * applications apart. The answers share one summary, which leaves out the stored status and the
 * member map.
 */
import { randomUUID } from "node:crypto";

import type { StoredCommunity } from "../communities";
import type { Portal } from "../portal";
import { isRecord } from "../server/exchange";
import { readNumber, readOneOf, readOptionalText, readText } from "../server/input";

import {
  COMMUNITY_DESCRIPTION_MAX_LENGTH,
  COMMUNITY_KINDS,
  COMMUNITY_NAME_MAX_LENGTH,
} from "@/contracts/catalogue";
import type { CommunityMembership, MyCommunities } from "@/people/communities/communities-api";

const PAGE = 5;
const LONGEST_ADDRESS = 300;

export function communitiesArea({ routes, communities }: Portal): void {
  routes.member("GET /communities", ({ query }) => {
    // Without `q` this is an empty string, which every text includes, so the search then lists all
    // confirmed communities up to the page size.
    const words = (query.get("q") ?? "").trim().toLowerCase();
    // The line break between name and city keeps ordinary words from matching across the two. A
    // `pageSize` that is absent, zero or not a number falls back to `PAGE`.
    return {
      items: communities
        .confirmed()
        .filter(({ name, city }) => `${name}\n${city ?? ""}`.toLowerCase().includes(words))
        .slice(0, Number(query.get("pageSize")) || PAGE)
        .map((community) => ({ ...summaryOf(community), membersCount: community.members.size })),
    };
  });

  routes.member("GET /communities/me", (_exchange, { id }): MyCommunities => ({
    memberships: communities.of(id).map((community) => membershipOf(community, id)),
    pending: communities.appliedToBy(id).map((community) => membershipOf(community, id)),
  }));

  routes.member("POST /communities", (exchange, { id }) => {
    const body = exchange.json();
    const { location } = body;
    // These three reads only check the input; their results are not kept. Like the reads below,
    // they come before `communities.add`, so a refused request stores nothing.
    readOneOf(body.joinPolicy, "Как вступают", ["request_approval", "open", "invite_only"]);
    readOptionalText(body.descriptionRu, "Описание", COMMUNITY_DESCRIPTION_MAX_LENGTH);
    readOptionalText(body.address, "Адрес", LONGEST_ADDRESS);
    const community: StoredCommunity = {
      id: randomUUID(),
      name: readText(body.name, "Название", COMMUNITY_NAME_MAX_LENGTH),
      kind: readOneOf(body.kind, "Вид", COMMUNITY_KINDS),
      city: isRecord(location) ? readPlace(location) : null,
      isVerified: false,
      status: "pending",
      members: new Map([[id, "owner"]]),
    };
    communities.add(community);
    return summaryOf(community);
  });
}

function readPlace(location: Record<string, unknown>): string {
  // Coordinates are checked for range, but only the city name is returned.
  readNumber(location.lat, "Широта", -90, 90);
  readNumber(location.lon, "Долгота", -180, 180);
  return readText(location.city, "Город", 200);
}

function summaryOf({ id, name, kind, city, isVerified }: StoredCommunity) {
  return { id, name, kind, city, isVerified };
}

function membershipOf(community: StoredCommunity, userId: string): CommunityMembership {
  // Someone who is not in the member map is shown as "member".
  const role = community.members.get(userId) ?? "member";
  return { ...summaryOf(community), role, isPrimary: community.primaryFor?.has(userId) ?? false };
}
