import { leftSoFar, withNewsMeanwhile } from "../candidate-news";
import type { RecommendationItem, RecommendationsPage } from "../records";
import type { SwipeOutbox } from "../swipe-outbox";
import type { RecommendationFilters, UnionApi } from "../union-api";
import { showsDecided, UNION_PAGE_SIZE } from "./feed";

import type { ListPage } from "@/shell/lists/paged-list";
import { settleWithin } from "@/shell/settle-within";

const LONGEST_WAIT_MS = 5000;

export type FeedPage = ListPage<RecommendationItem, number> &
  Pick<RecommendationsPage, "total" | "intentionCounts"> & {
    /** The list begins with it. */
    isFirst: boolean;
    /** Without anybody to show: how many there would be with those who were seen already. */
    viewedMatchCount: number;
    /** How many had left the portal's list when it was last asked from its beginning. */
    leftBefore: number;
  };

export type FeedPages = {
  /** Without a page number: the first one, for a list that begins anew. */
  load: (filters: RecommendationFilters, page: number | null) => Promise<FeedPage>;
  /** How many have left the portal's list. Whoever follows them moves up, past the page that is asked for next. */
  left: () => number;
};

/** The portal's pages, from the first one again where decisions have let them skip someone. */
export function createFeedPages(
  unionApi: Pick<UnionApi, "recommendations">,
  outbox: Pick<SwipeOutbox, "get" | "allSaved" | "unsaved">,
): FeedPages {
  const left = () => outbox.get().taken + leftSoFar();
  let leftBefore = 0;

  async function countViewed(filters: RecommendationFilters): Promise<number> {
    try {
      const seen = { ...filters, includeSwiped: true, page: 1, pageSize: 1 };
      return (await unionApi.recommendations(seen)).total;
    } catch {
      return 0;
    }
  }

  return {
    left,
    async load(filters, cursor) {
      // Those whose swipe isn't saved yet would come again. A list that begins anew can't wait for ever.
      if (cursor === 1) await outbox.allSaved();
      if (cursor === null && outbox.get().busy) await settleWithin(outbox.allSaved(), LONGEST_WAIT_MS);
      const page = cursor ?? 1;
      if (page === 1) leftBefore = left();
      const before = leftBefore;
      const { items, total, totalPages, intentionCounts } = await withNewsMeanwhile(
        unionApi.recommendations({ ...filters, page, pageSize: UNION_PAGE_SIZE }),
        outbox.unsaved().map(({ userId, decision }) => ({ kind: "decided", userId, decision })),
      );
      const mayHaveSkipped = page > 1 && left() > before;
      const mayHaveViewed = cursor === null && items.length === 0 && !showsDecided(filters);
      return {
        isFirst: cursor === null,
        items,
        next: page < totalPages ? page + 1 : mayHaveSkipped ? 1 : null,
        total,
        intentionCounts,
        viewedMatchCount: mayHaveViewed ? await countViewed(filters) : 0,
        leftBefore: before,
      };
    },
  };
}
