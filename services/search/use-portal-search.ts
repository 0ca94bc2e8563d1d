import { useEffect, useState } from "react";

import { normalizeSearchQuery, SEARCH_DEBOUNCE_MS } from "./portal-search";
import type { SearchApi } from "./portal-search-api";
import { buildSearchView, type SearchView } from "./portal-search-view";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";

export type PortalSearchState = {
  /** What `view` was found for, which may not be the latest search yet. */
  query: string | null;
  view: SearchView | null;
  loading: boolean;
};

/** Each change of the text, and each retry, is a run of its own; it ends the one before. */
type Run = { searchApi: SearchApi; text: string };

/** Searches the portal for the text once typing pauses. */
export function usePortalSearch(
  searchApi: SearchApi,
  text: string,
): PortalSearchState & { retry: () => void } {
  const [run, setRun] = useState<Run>({ searchApi, text });
  const [found, setFound] = useState<{ run: Run; query: string; view: SearchView } | null>(null);
  if (run.text !== text || run.searchApi !== searchApi) setRun({ searchApi, text });
  const searchable = normalizeSearchQuery(text) !== null;
  if (!searchable && found) setFound(null);

  useEffect(() => {
    const query = normalizeSearchQuery(run.text);
    if (query === null) return;
    const request = new AbortController();
    const show = (view: SearchView) => {
      if (!request.signal.aborted) setFound({ run, query, view });
    };
    const timer = setTimeout(() => {
      run.searchApi
        .search(query, request.signal)
        .then(buildSearchView)
        .then(show, () => show({ kind: "error" }));
    }, SEARCH_DEBOUNCE_MS);
    return () => {
      clearTimeout(timer);
      request.abort();
    };
  }, [run]);

  const retry = () => setRun({ searchApi, text });
  useReloadWhenOnline(found?.view.kind === "error", retry);

  return {
    query: found?.query ?? null,
    view: found?.view ?? null,
    loading: searchable && found?.run !== run,
    retry,
  };
}
