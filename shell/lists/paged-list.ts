/** One answer: its items and the place from which the list goes on, null at its end. */
export type ListPage<Item, Cursor> = { items: readonly Item[]; next: Cursor | null };

export type PagedListState<Item, Cursor, Page extends ListPage<Item, Cursor>> = {
  /** None until the first page has arrived. */
  items: readonly Item[] | null;
  /** The first page as it came, for what it tells besides its items. */
  firstPage: Page | null;
  next: Cursor | null;
  /** Why the first page failed, or the refresh of a list that is still shown. */
  error: string | null;
  moreError: string | null;
  /** Only the answer to this request counts. */
  running: { request: number; page: "first" | "more"; pulled: boolean } | null;
  /** The end of the list asked for more in vain. It won't ask again while the list keeps its length. */
  endReached: boolean;
};

export type PagedListAction<Item, Cursor, Page> =
  | { type: "first-started"; request: number; pulled: boolean; clear: boolean }
  | { type: "more-started"; request: number }
  | { type: "loaded"; request: number; page: Page; keyOf: (item: Item) => string }
  | { type: "failed"; request: number; message: string }
  | { type: "end-reached" }
  | { type: "reopened"; next: Cursor }
  | { type: "changed"; change: (items: readonly Item[]) => readonly Item[] }
  | { type: "stopped" };

export const EMPTY_PAGED_LIST: PagedListState<never, never, never> = {
  items: null,
  firstPage: null,
  next: null,
  error: null,
  moreError: null,
  running: null,
  endReached: false,
};

/** An action that doesn't fit leaves the state as the same object. */
export function reducePagedList<Item, Cursor, Page extends ListPage<Item, Cursor>>(
  state: PagedListState<Item, Cursor, Page>,
  action: PagedListAction<Item, Cursor, Page>,
): PagedListState<Item, Cursor, Page> {
  switch (action.type) {
    case "first-started": {
      const pulled = action.pulled || state.running?.pulled === true;
      return {
        ...(action.clear ? EMPTY_PAGED_LIST : state),
        running: { request: action.request, page: "first", pulled },
        endReached: !action.clear && (state.endReached || state.running?.page === "more"),
      };
    }
    case "more-started":
      if (state.running || state.items === null || state.next === null) return state;
      return {
        ...state,
        moreError: null,
        running: { request: action.request, page: "more", pulled: false },
        endReached: false,
      };
    case "loaded": {
      const { page, keyOf } = action;
      if (state.running?.request !== action.request) return state;
      if (state.running.page === "first") {
        const items = withNewItems([], page.items, keyOf);
        const endReached = state.endReached && page.next !== null;
        return {
          items,
          firstPage: page,
          next: page.next,
          error: null,
          moreError: null,
          running: null,
          endReached,
        };
      }
      const items = withNewItems(state.items ?? [], page.items, keyOf);
      const isRepeated = items === state.items && Object.is(page.next, state.next);
      // Asked for once more, it would come once more.
      const next = isRepeated ? null : page.next;
      return { ...state, items, next, running: null, endReached: items === state.items && next !== null };
    }
    case "failed":
      if (state.running?.request !== action.request) return state;
      return state.running.page === "first"
        ? { ...state, running: null, error: action.message }
        : { ...state, running: null, moreError: action.message };
    case "end-reached":
      if (state.running?.page !== "first" || state.items === null || state.endReached) return state;
      return { ...state, endReached: true };
    case "reopened":
      return state.items === null || state.next !== null ? state : { ...state, next: action.next };
    case "changed": {
      if (state.items === null) return state;
      const items = action.change(state.items);
      return items === state.items ? state : { ...state, items };
    }
    case "stopped":
      return state.running ? { ...state, running: null } : state;
  }
}

/** Adds what isn't there yet; an item already shown keeps its place and its content. */
function withNewItems<Item>(
  shown: readonly Item[],
  added: readonly Item[],
  keyOf: (item: Item) => string,
): readonly Item[] {
  const keys = new Set(shown.map(keyOf));
  const fresh = added.filter((item) => {
    const key = keyOf(item);
    if (keys.has(key)) return false;
    keys.add(key);
    return true;
  });
  return fresh.length > 0 || shown.length === 0 ? [...shown, ...fresh] : shown;
}
