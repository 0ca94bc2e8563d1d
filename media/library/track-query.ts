import { MUSIC_DEFAULT_TRACK_SORT, type MusicTrackSort } from "@/contracts/music";
import { withQuery } from "@/shell/url";

/** Which tracks are asked for. */
export type MediaFilter = {
  /** The slug of a section of the library. */
  root: string | null;
  /** The slug of a style. */
  category: string | null;
  /** As the member typed it. */
  query: string;
  sort: MusicTrackSort;
};

export const DEFAULT_MEDIA_FILTER: MediaFilter = {
  root: null,
  category: null,
  query: "",
  sort: MUSIC_DEFAULT_TRACK_SORT,
};

export const MEDIA_SORTS: readonly { value: MusicTrackSort; label: string }[] = [
  { value: "title", label: "По алфавиту" },
  { value: "fresh", label: "Новое" },
  { value: "popular", label: "Популярное" },
];

export const MEDIA_SEARCH_MAX_LENGTH = 100;
export const MEDIA_PAGE_SIZE = 30;
const LARGEST_PAGE = 60;

/** Null when nothing is left to search for. */
export function normalizeMediaSearch(text: string): string | null {
  const words = text
    .replace(/\s+/g, " ")
    .trim()
    .slice(0, MEDIA_SEARCH_MAX_LENGTH)
    // The cut can go through a character that takes two places.
    .replace(/[\uD800-\uDBFF]$/, "")
    .trim();
  return words || null;
}

export function mediaTracksPath(
  { root, category, query, sort }: MediaFilter,
  cursor: string | null,
  limit: number = MEDIA_PAGE_SIZE,
): string {
  const q = normalizeMediaSearch(query);
  const size = Math.min(LARGEST_PAGE, Math.max(1, Math.floor(limit)));
  return withQuery("/music/tracks", { q, root, category, sort, cursor, limit: size });
}

/** Filters with the same key ask for the same tracks. */
export function mediaFilterKey({ root, category, query, sort }: MediaFilter): string {
  return [root ?? "", category ?? "", normalizeMediaSearch(query) ?? "", sort].join("|");
}
