/*
 * Checks the feed's plain calculations: which filters count as narrowing, which ways out an empty
 * feed offers, and how wide a tile gets.
 */
import { UNION_COLLECTIONS } from "./collections";
import { countNarrowingFilters, emptyStateActions, EVERYTHING_FILTERS, tileSize } from "./feed";

test.each([
  [{}, 0],
  [EVERYTHING_FILTERS, 0],
  [{ sort: "new", includeSwiped: true, page: 2, pageSize: 24 }, 0],
  [{ intentions: [], minScore: null, verifiedOnly: false }, 0],
  [{ intentions: ["family"] as const, radiusKm: 50 }, 2],
])("%j narrows the feed by %i filters", (filters, count) => {
  expect(countNarrowingFilters(filters)).toBe(count);
});

test("every collection but the one that only sorts narrows the feed by one filter", () => {
  const others = UNION_COLLECTIONS.filter(({ key }) => key !== "new");
  expect(others.map(({ filters }) => countNarrowingFilters(filters))).toEqual(others.map(() => 1));
});

// The numbers are the narrowing filters and the seen candidates that match. In the last row those
// 3 aren't offered, because they are let in already.
test.each([
  ["nobody left", 0, false, 0, { viewedToShow: null, canResetFilters: false, nothingHelps: true }],
  ["seen ones", 0, false, 3, { viewedToShow: 3, canResetFilters: false, nothingHelps: false }],
  ["seen ones shown", 1, true, 3, { viewedToShow: null, canResetFilters: true, nothingHelps: false }],
])(
  "offers the ways out that help: %s",
  (_, narrowingFilterCount, includeSwiped, viewedMatchCount, actions) => {
    expect(emptyStateActions({ narrowingFilterCount, includeSwiped, viewedMatchCount })).toEqual(actions);
  },
);

// With 16 at both sides and gaps of 8, 412 leaves 364 for three tiles: 121 after rounding down. A
// width of 20 would give -10, which becomes 0.
test.each([
  [360, 2, 160],
  [360, 3, 104],
  [412, 3, 121],
  [20, 2, 0],
] as const)("a window %i wide holds %i columns of tiles %i wide", (width, columns, size) => {
  expect(tileSize(width, columns, 16, 8)).toBe(size);
});
