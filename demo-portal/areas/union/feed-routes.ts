import { INTENTION_TYPES, type IntentionType, type RecommendationsPage } from "@/union/records";

import { type StoredMember, verificationOf } from "../../members";
import type { Portal } from "../../portal";
import { readOneOf } from "../../server/input";
import { PortalError } from "../../server/portal-error";
import { compatibilityOf, distanceKm, fit, type Seeker, weightOf } from "./matching";
import type { UnionStore } from "./union-store";
import type { UnionViews } from "./views";

const PAGE = 24;
const LARGEST_PAGE = 100;

export function feedRoutes({ routes, members }: Portal, store: UnionStore, views: UnionViews): void {
  routes.member("GET /union/recommendations", ({ query }, member): RecommendationsPage => {
    const me = readSeeker(store, member);
    const goals = query
      .getAll("intentions")
      .map((goal) => readOneOf<IntentionType>(goal, "Цель", INTENTION_TYPES));
    const found = members
      .all()
      .flatMap(({ id }) => (isFor(id, member.id) ? (views.seeker(id) ?? []) : []))
      .filter((other) => passes(other, me, query));
    const shown = inOrder(me, found, query.get("sort") === "new").filter(
      ({ profile }) => goals.length === 0 || goals.some((goal) => weightOf(profile, goal) > 0),
    );
    const countOf = (goal: IntentionType) =>
      found.filter(({ profile }) => weightOf(profile, goal) > 0).length;

    const page = Math.max(1, Math.floor(Number(query.get("page")) || 1));
    const size = Math.min(LARGEST_PAGE, Math.max(1, Math.floor(Number(query.get("pageSize")) || PAGE)));
    return {
      items: shown.slice((page - 1) * size, page * size).map((other) => views.item(me, other)),
      total: shown.length,
      page,
      totalPages: Math.ceil(shown.length / size),
      intentionCounts: {
        all: found.length,
        family: countOf("family"),
        business: countOf("business"),
        friendship: countOf("friendship"),
        service: countOf("service"),
      },
    };
  });

  const isFor = (userId: string, viewerId: string): boolean =>
    userId !== viewerId && !members.areApart(userId, viewerId) && !store.archives.of(viewerId).has(userId);

  const passes = (other: Seeker, me: Seeker, query: URLSearchParams): boolean => {
    const isAsked = (name: string) => query.get(name) === "true";
    const { isVerifiedDevotee, isPhotoVerified } = verificationOf(other.member);
    if (isAsked("verifiedOnly") && !isVerifiedDevotee) return false;
    if (isAsked("photoVerifiedOnly") && !isPhotoVerified) return false;
    if (!isAsked("showAll")) {
      if (!isAsked("includeSwiped") && store.decisions.of(me.member.id).has(other.member.id)) return false;
      if (!fit(me, other)) return false;
    }
    const radius = Number(query.get("radiusKm"));
    if (radius > 0 && !isWithin(radius, me.member, other.member)) return false;
    return compatibilityOf(me, other).total >= Number(query.get("minScore"));
  };

  /** A boost brings members to the top. Else the best come first, or the newest. */
  const inOrder = (me: Seeker, found: Seeker[], byAge: boolean): Seeker[] => {
    const places = new Map([...store.profiles.keys()].map((id, place) => [id, place]));
    const isBoosted = ({ member }: Seeker) => (store.boostedUntil.get(member.id) ?? 0) > Date.now();
    const rank = (other: Seeker) =>
      byAge ? (places.get(other.member.id) ?? 0) : compatibilityOf(me, other).total;
    return found
      .map((other) => ({ other, isBoosted: Number(isBoosted(other)), rank: rank(other) }))
      .sort((one, two) => two.isBoosted - one.isBoosted || two.rank - one.rank)
      .map(({ other }) => other);
  };
}

/** The member's own side of the matching; without it the app leads to the first steps. */
function readSeeker(store: UnionStore, member: StoredMember): Seeker {
  const profile = store.profiles.get(member.id);
  if (!profile || !member.homeLocation) {
    throw new PortalError(404, "Сначала укажите город и заполните анкету.");
  }
  return { member, profile };
}

function isWithin(
  radiusKm: number,
  { homeLocation: from }: StoredMember,
  { homeLocation: to }: StoredMember,
) {
  return from !== null && to !== null && distanceKm(from, to) <= radiusKm;
}
