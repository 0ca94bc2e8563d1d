import * as v from "valibot";

import { COMMUNITY_KINDS, type CommunityKind } from "@/contracts/communities";
import type { ApiClient } from "@/shell/api/api-client";
import { count, flag, id, maybe, orNull, rows, shownRows } from "@/shell/api/schema";
import { withQuery } from "@/shell/url";

export type CommunityMemberRole = "owner" | "admin" | "moderator" | "member";
export type CommunityJoinPolicy = "request_approval" | "open" | "invite_only";

const communitySchema = v.object({
  id,
  name: id,
  /** Null for a kind that came up after this version of the app. */
  kind: orNull(v.picklist(COMMUNITY_KINDS)),
  city: maybe(v.string()),
  isVerified: flag,
});

const membershipSchema = v.object({
  ...communitySchema.entries,
  role: v.fallback(v.picklist(["owner", "admin", "moderator", "member"]), "member"),
  isPrimary: flag,
});

const myCommunitiesSchema = v.object({
  /** Those that the member belongs to. */
  memberships: shownRows(membershipSchema),
  /** Those that the member asked to join. */
  pending: v.fallback(rows(membershipSchema), []),
});

const searchPageSchema = v.object({
  items: rows(v.object({ ...communitySchema.entries, membersCount: count })),
});

const degrees = (most: number) => v.pipe(v.number(), v.minValue(-most), v.maxValue(most));
export const placeSchema = v.object({
  city: id,
  country: maybe(v.string()),
  lat: degrees(90),
  lon: degrees(180),
  /** A ready-made label; an empty one would leave nothing to press. */
  displayName: maybe(id),
});

export type CommunityMembership = v.InferOutput<typeof membershipSchema>;
export type MyCommunities = v.InferOutput<typeof myCommunitiesSchema>;
export type CommunitySearchPage = v.InferOutput<typeof searchPageSchema>;
export type GeoPlace = v.InferOutput<typeof placeSchema>;

export type CreateCommunityRequest = {
  kind: CommunityKind;
  name: string;
  descriptionRu: string | null;
  address: string | null;
  location: GeoPlace | null;
  joinPolicy: CommunityJoinPolicy;
};

export type CommunitiesApi = {
  mine(): Promise<MyCommunities>;
  create(body: CreateCommunityRequest): Promise<{ name: string }>;
  geoSearch(q: string, signal?: AbortSignal): Promise<GeoPlace[]>;
  search(query: { q?: string; pageSize?: number }, signal?: AbortSignal): Promise<CommunitySearchPage>;
};

export function createCommunitiesApi(api: ApiClient): CommunitiesApi {
  return {
    mine: () => api.request("/communities/me", { reply: myCommunitiesSchema }),
    create: (body) =>
      api.request("/communities", {
        method: "POST",
        body,
        // It exists by then: an answer that says less is no failure.
        reply: v.fallback(v.object({ name: id }), { name: body.name }),
      }),
    geoSearch: (q, signal) =>
      api.request(`/geo/search?q=${encodeURIComponent(q)}`, { signal, reply: rows(placeSchema) }),
    search: ({ q, pageSize }, signal) =>
      api.request(withQuery("/communities", { q, pageSize: pageSize || null }), {
        signal,
        reply: searchPageSchema,
      }),
  };
}
