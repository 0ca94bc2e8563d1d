import { useEffect } from "react";

import type { RecommendationItem, UnionCandidate, UnionPersonSummary } from "./records";

import { preloadImages } from "@/platform/preload-images";

/** The picture a candidate's card opens with. */
export function coverPhotoOf({ photos, avatarUrl }: UnionCandidate): string | null {
  return photos[0]?.url ?? avatarUrl ?? null;
}

/** The picture that stands for a member in a list or a grid. */
export function smallPhotoOf({
  photos: [photo],
  avatarUrl,
}: Pick<UnionPersonSummary, "photos" | "avatarUrl">): string | null {
  return photo?.thumbUrl || photo?.url || avatarUrl || null;
}

/** Fetches the covers of the cards to come, so that the quickest thumb meets no empty card. */
export function usePreloadedCovers(upcoming: readonly RecommendationItem[]): void {
  const covers = upcoming.flatMap(({ user }) => coverPhotoOf(user) ?? []);
  const wanted = covers.join("\n");
  useEffect(() => {
    if (wanted !== "") preloadImages(wanted.split("\n"));
  }, [wanted]);
}
