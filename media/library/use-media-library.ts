import { useState } from "react";

import {
  createMediaApi,
  describeMusicError,
  type MediaAudiobook,
  type MediaCategory,
  type MediaTrack,
} from "../media-api";
import { filterBooks, mediaSections, rootSlugOf, styleChips, type SectionKey } from "./library-sections";
import { DEFAULT_MEDIA_FILTER, mediaFilterKey, type MediaFilter } from "./track-query";

import { logErrorDetails } from "@/shell/api/error-text";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { useSession } from "@/shell/session/session-context";
import { createStore } from "@/shell/store";

const SCREEN = "app/music";

/** What the library shows for the chosen section, style, order and search. */
export function useMediaLibrary() {
  const [section, setSection] = useState<SectionKey>("all");
  const [style, setStyle] = useState<string | null>(null);
  const [sort, setSort] = useState(DEFAULT_MEDIA_FILTER.sort);
  // Apart from the screen's state, so that typing draws the search field alone.
  const [searchText] = useState(() => createStore(""));
  const [query, setQuery] = useState("");

  const root = rootSlugOf(section);
  const showsBooks = section === "audiobooks";
  const catalog = useCatalog(root);
  const books = useAudiobooks();
  const tracks = useTracks({ root, category: style, query, sort }, !showsBooks);

  const reloadFailed = () => {
    for (const list of [catalog, books]) if (list.error !== null) list.load();
  };
  return {
    section,
    sections: mediaSections(catalog.items ?? [], (books.items ?? []).length > 0),
    chooseSection(chosen: SectionKey) {
      setSection(chosen);
      setStyle(null);
      // What failed isn't offered: there is nothing that the member could press to have it again.
      reloadFailed();
    },
    /** None until the portal has told its styles, or has failed to. */
    styles: catalog.items || catalog.error !== null ? styleChips(catalog.items ?? []) : null,
    style,
    chooseStyle: setStyle,
    sort,
    chooseSort: setSort,
    searchText,
    /** The search in force; it follows the text after a pause in typing. */
    query,
    search: setQuery,
    resetSearchAndStyle() {
      searchText.set("");
      setQuery("");
      setStyle(null);
    },
    showsBooks,
    books: { ...books, items: books.items && filterBooks(books.items, query) },
    tracks,
    retry() {
      if (!showsBooks) tracks.load();
      reloadFailed();
    },
    refreshing: showsBooks ? books.refreshing : tracks.refreshing,
    refresh() {
      catalog.load();
      if (showsBooks) {
        books.refresh();
      } else {
        books.load();
        tracks.refresh();
      }
    },
  };
}

/** Without its answer the library still has its pieces: a failure is not worth a word. */
function useCatalog(root: string | null) {
  const { api } = useSession();
  const catalog = usePagedList<MediaCategory, never>({
    listKey: root ?? "",
    keepFormerList: true,
    fetchPage: async () => ({ items: (await createMediaApi(api).catalog(root)).categories, next: null }),
    keyOf: ({ id }) => id,
    // Never shown.
    describeError: (error) => described(error, ""),
  });
  useReloadWhenOnline(catalog.error !== null, catalog.load);
  return catalog;
}

function useAudiobooks() {
  const { api } = useSession();
  const books = usePagedList<MediaAudiobook, never>({
    fetchPage: async () => ({ items: await createMediaApi(api).audiobooks(), next: null }),
    keyOf: ({ id }) => id,
    describeError: (error) => described(error, "Не удалось загрузить аудиокниги."),
  });
  useReloadWhenOnline(books.error !== null, books.load);
  return books;
}

function useTracks(filter: MediaFilter, enabled: boolean) {
  const { api } = useSession();
  const tracks = usePagedList<MediaTrack, string>({
    listKey: mediaFilterKey(filter),
    enabled,
    fetchPage: async (cursor) => {
      const { items, nextCursor } = await createMediaApi(api).tracks(filter, cursor);
      return { items, next: nextCursor };
    },
    keyOf: ({ id }) => id,
    describeError: (error, page) =>
      described(
        error,
        page === "first" ? "Не удалось загрузить Медиатеку." : "Не удалось загрузить продолжение.",
      ),
  });
  useReloadWhenOnline(enabled && tracks.error !== null, tracks.load);
  return tracks;
}

function described(error: unknown, fallback: string): string {
  logErrorDetails(SCREEN, error);
  return describeMusicError(error, fallback);
}

export type MediaLibrary = ReturnType<typeof useMediaLibrary>;
