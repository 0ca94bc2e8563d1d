import {
  EMPTY_PAGED_LIST,
  reducePagedList,
  type ListPage,
  type PagedListAction,
  type PagedListState,
} from "./paged-list";

import { createStore, type ReadableStore } from "@/shell/store";

export type PagedListSource<Item, Cursor, Page extends ListPage<Item, Cursor>> = {
  /** Asks for the first page (no cursor) or for the one at the cursor, and may mind what is shown meanwhile. */
  fetchPage: (
    cursor: Cursor | null,
    shown: Pick<PagedListState<Item, Cursor, Page>, "items" | "firstPage">,
  ) => Promise<Page>;
  keyOf: (item: Item) => string;
  /** The text for a failure; asked once, and only for a failure that counts. */
  describeError: (error: unknown, page: "first" | "more") => string;
  /** Told of every page that was taken into the list. */
  onPage?: (page: Page) => void;
};

export type PagedListLoader<Item, Cursor, Page extends ListPage<Item, Cursor>> = ReadableStore<
  PagedListState<Item, Cursor, Page>
> & {
  /** Each request reads the source of the moment at which it starts. */
  setSource(source: PagedListSource<Item, Cursor, Page>): void;
  loadFirst(how: { pulled: boolean; clear: boolean }): Promise<void>;
  /** The end of the list is near. A page that failed waits for `retryMore`. */
  loadMore(): Promise<void>;
  retryMore(): Promise<void>;
  /** There may be more after all: a list that had come to its end goes on from there. */
  reopen(next: Cursor): void;
  change(change: (items: readonly Item[]) => readonly Item[]): void;
  /** Drops the answer still on its way. */
  stop(): void;
};

export function createPagedListLoader<Item, Cursor, Page extends ListPage<Item, Cursor>>(
  initialSource: PagedListSource<Item, Cursor, Page>,
): PagedListLoader<Item, Cursor, Page> {
  const store = createStore<PagedListState<Item, Cursor, Page>>(EMPTY_PAGED_LIST);
  const dispatch = (action: PagedListAction<Item, Cursor, Page>) =>
    store.set(reducePagedList(store.get(), action));
  let source = initialSource;
  let lastRequest = 0;

  async function answer(request: number, cursor: Cursor | null): Promise<void> {
    const { fetchPage, keyOf, describeError, onPage } = source;
    const result = await outcomeOf(() => fetchPage(cursor, store.get()));
    const { running } = store.get();
    if (running?.request !== request) return;
    if ("page" in result) {
      dispatch({ type: "loaded", request, page: result.page, keyOf });
      onPage?.(result.page);
    } else {
      dispatch({ type: "failed", request, message: describeError(result.error, running.page) });
    }
    if (store.get().endReached) await loadMore();
  }

  async function retryMore(): Promise<void> {
    const { next } = store.get();
    const request = ++lastRequest;
    dispatch({ type: "more-started", request });
    if (store.get().running?.request === request) await answer(request, next);
  }

  async function loadMore(): Promise<void> {
    dispatch({ type: "end-reached" });
    if (store.get().moreError === null) await retryMore();
  }

  return {
    get: store.get,
    subscribe: store.subscribe,
    setSource(next) {
      source = next;
    },
    async loadFirst({ pulled, clear }) {
      const request = ++lastRequest;
      dispatch({ type: "first-started", request, pulled, clear });
      await answer(request, null);
    },
    loadMore,
    retryMore,
    reopen: (next) => dispatch({ type: "reopened", next }),
    change: (change) => dispatch({ type: "changed", change }),
    stop: () => dispatch({ type: "stopped" }),
  };
}

async function outcomeOf<Page>(request: () => Promise<Page>): Promise<{ page: Page } | { error: unknown }> {
  try {
    return { page: await request() };
  } catch (error) {
    return { error };
  }
}
