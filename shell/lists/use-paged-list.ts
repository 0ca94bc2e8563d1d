import { useEffect, useLayoutEffect, useState } from "react";

import type { ListPage } from "./paged-list";
import { createPagedListLoader, type PagedListSource } from "./paged-list-loader";

import { useStore } from "@/shell/store";

type Options<Item, Cursor, Page extends ListPage<Item, Cursor>> = PagedListSource<Item, Cursor, Page> & {
  /** Which list this is (its filter, its owner): another value is another list and loads anew. */
  listKey?: string;
  /** Whether another list leaves the former one on screen until its own first page arrives. */
  keepFormerList?: boolean;
  /** Whether the first page is asked for without `load`. */
  enabled?: boolean;
};

export type PagedList<Item, Page, Cursor = unknown> = {
  /** None until the first page has arrived. */
  items: readonly Item[] | null;
  /** The newest first page as it came, for what it tells besides its items. */
  firstPage: Page | null;
  hasMore: boolean;
  /** Why the first page failed, or the refresh of a list that is still shown. */
  error: string | null;
  moreError: string | null;
  /** A first page is on its way, pulled for or not. */
  loading: boolean;
  refreshing: boolean;
  loadingMore: boolean;
  /** The first page again; what is shown stays until it arrives. */
  load: () => void;
  /** The same, with the indicator of a pull. */
  refresh: () => void;
  /** For the end of the list. Does nothing after a failure: that waits for the member's `retryMore`. */
  loadMore: () => void;
  retryMore: () => void;
  /** Changes the items shown at that moment; none are before the first page. */
  change: (change: (items: readonly Item[]) => readonly Item[]) => void;
  /** There may be more after all: a list that had come to its end goes on from there. */
  reopen: (next: Cursor) => void;
  /** Drops the answer still on its way. */
  stop: () => void;
};

/**
 * A list that comes in pages. An answer counts only for the list and the place it was asked for. The
 * operations stay the same for the screen's whole life.
 */
export function usePagedList<Item, Cursor, Page extends ListPage<Item, Cursor> = ListPage<Item, Cursor>>({
  listKey = "",
  keepFormerList = false,
  enabled = true,
  ...source
}: Options<Item, Cursor, Page>): PagedList<Item, Page, Cursor> {
  const [{ loader, operations }] = useState(() => {
    const loader = createPagedListLoader<Item, Cursor, Page>(source);
    const operations = {
      load: () => void loader.loadFirst({ pulled: false, clear: false }),
      refresh: () => void loader.loadFirst({ pulled: true, clear: false }),
      loadMore: () => void loader.loadMore(),
      retryMore: () => void loader.retryMore(),
      change: loader.change,
      reopen: loader.reopen,
      stop: loader.stop,
    };
    return { loader, operations };
  });
  const { items, firstPage, next, error, moreError, running } = useStore(loader);

  useLayoutEffect(() => loader.setSource(source));
  // Before the screen is painted, so that the former list never shows under the new one's name.
  useLayoutEffect(() => {
    if (enabled) void loader.loadFirst({ pulled: false, clear: !keepFormerList });
  }, [loader, enabled, listKey, keepFormerList]);
  useEffect(() => () => loader.stop(), [loader]);

  return {
    items,
    firstPage,
    hasMore: next !== null,
    error,
    moreError,
    loading: running?.page === "first",
    refreshing: running?.pulled === true,
    loadingMore: running?.page === "more",
    ...operations,
  };
}
