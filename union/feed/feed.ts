/*
 * Holds the feed's rules apart from its screens, as pure functions without state. The count of
 * narrowing filters goes into the choice of what an empty feed offers, and the density decides
 * both the button's label and the size of a tile.
 */
import type { GridDensity } from "../deck-preferences";
import type { RecommendationFilters } from "../union-api";

export const UNION_PAGE_SIZE = 24;
export const EVERYTHING_FILTERS: RecommendationFilters = { showAll: true };

/** These order the candidates, or let more of them in. */
const NOT_NARROWING: ReadonlySet<string> = new Set(["includeSwiped", "showAll", "page", "pageSize", "sort"]);

/**
 * An empty list doesn't count, and a list with several entries counts once: two intentions and a
 * radius make 2.
 */
export function countNarrowingFilters(filters: RecommendationFilters): number {
  return Object.entries(filters).filter(
    ([name, value]) => !NOT_NARROWING.has(name) && (Array.isArray(value) ? value.length > 0 : isSet(value)),
  ).length;
}

/**
 * Zero counts as set, unlike null, undefined, an empty string and false.
 */
function isSet(value: unknown): boolean {
  return value !== null && value !== undefined && value !== "" && value !== false;
}

/** Whether those who were decided on are among the candidates. */
export function showsDecided({ includeSwiped, showAll }: RecommendationFilters): boolean {
  return includeSwiped === true || showAll === true;
}

export type EmptyStateActions = {
  /** So many have been seen already and can be shown again. */
  viewedToShow: number | null;
  canResetFilters: boolean;
  nothingHelps: boolean;
};

export function emptyStateActions({
  narrowingFilterCount,
  includeSwiped,
  viewedMatchCount,
}: {
  narrowingFilterCount: number;
  includeSwiped: boolean;
  viewedMatchCount: number;
}): EmptyStateActions {
  // Offering seen candidates makes sense only while they are left out and at least one matches.
  const viewedToShow = includeSwiped || viewedMatchCount <= 0 ? null : viewedMatchCount;
  const canResetFilters = narrowingFilterCount > 0;
  return { viewedToShow, canResetFilters, nothingHelps: viewedToShow === null && !canResetFilters };
}

export function nextDensity(columns: GridDensity): GridDensity {
  return columns === 2 ? 3 : 2;
}

/**
 * Names what a tap will do, not what is shown: three columns offer larger tiles.
 */
export function densityLabel(columns: GridDensity): string {
  return columns === 3 ? "Крупнее" : "Плотнее";
}

/** The side of a square tile. */
export function tileSize(width: number, columns: GridDensity, padding: number, gap: number): number {
  // Three columns have two gaps between them. Rounding down keeps a row from growing wider than
  // the window.
  return Math.max(0, Math.floor((width - 2 * padding - gap * (columns - 1)) / columns));
}
