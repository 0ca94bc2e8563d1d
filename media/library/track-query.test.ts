import {
  DEFAULT_MEDIA_FILTER,
  mediaFilterKey,
  mediaTracksPath,
  normalizeMediaSearch,
  type MediaFilter,
} from "./track-query";

test.each([
  ["  утро \n\t на\u00a0реке ", "утро на реке"],
  [" \n ", null],
  [`${"а".repeat(99)} б`, "а".repeat(99)],
  ["б".repeat(101), "б".repeat(100)],
  [`${"а".repeat(99)}🌸`, "а".repeat(99)],
])("searching for %j asks for %j", (typed, asked) => {
  expect(normalizeMediaSearch(typed)).toBe(asked);
});

test.each<[Partial<MediaFilter>, string | null, number | undefined, string]>([
  [{}, null, undefined, "sort=title&limit=30"],
  [{ root: "", category: "", query: " " }, "", undefined, "sort=title&limit=30"],
  [
    { root: "kirtan", category: "a b", query: "a  b", sort: "fresh" },
    "c=1",
    undefined,
    "q=a+b&root=kirtan&category=a+b&sort=fresh&cursor=c%3D1&limit=30",
  ],
  [{}, null, 0, "sort=title&limit=1"],
  [{}, null, 61, "sort=title&limit=60"],
  [{}, null, 2.7, "sort=title&limit=2"],
])("%j from %j, %j a page", (filter, cursor, limit, query) => {
  const path = mediaTracksPath({ ...DEFAULT_MEDIA_FILTER, ...filter }, cursor, limit);
  expect(path).toBe(`/music/tracks?${query}`);
});

test("filters that ask for the same have the same key, and no others", () => {
  const keyOf = (filter: Partial<MediaFilter>) => mediaFilterKey({ ...DEFAULT_MEDIA_FILTER, ...filter });
  expect(keyOf({ query: " утро  дня ", root: "" })).toBe(keyOf({ query: "утро дня" }));
  const different = [{}, { root: "a" }, { category: "a" }, { query: "a" }, { sort: "fresh" as const }];
  expect(new Set(different.map(keyOf)).size).toBe(different.length);
});
