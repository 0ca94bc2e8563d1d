/*
 * Turns the text of a field into place suggestions: wait for a pause, ask the server, keep the
 * first few answers. Each new text cancels the timer and the request of the former one, so only
 * the latest search can set the result.
 */
import { useEffect, useState } from "react";

import { createCommunitiesApi, type GeoPlace } from "./communities-api";
import { shouldSearchGeo } from "./community-draft";

import { useSession } from "@/shell/session/session-context";

export const GEO_SEARCH_DEBOUNCE_MS = 350;
const MOST_SUGGESTIONS = 6;

type PlaceSearch = { searching: boolean; suggestions: readonly GeoPlace[] };

/**
 * One shared object, as the hook compares by reference to tell whether it is already reset.
 */
const NOTHING: PlaceSearch = { searching: false, suggestions: [] };

/** Places that fit the text of the city field, asked for after a pause in typing. Without an answer there are none. */
export function useCommunityPlaceSearch(cityText: string, chosen: GeoPlace | null): PlaceSearch {
  const { api } = useSession();
  const [search, setSearch] = useState(NOTHING);
  // Trimmed, so a change in the outer spaces alone doesn't restart the search.
  const wanted = shouldSearchGeo(cityText, chosen) ? cityText.trim() : "";
  // Set during render, so stale places vanish before they are painted. The comparison stops this
  // from repeating without end.
  if (!wanted && search !== NOTHING) setSearch(NOTHING);

  useEffect(() => {
    if (!wanted) return;
    const request = new AbortController();
    const settle = (places: readonly GeoPlace[]) => {
      // An aborted request ends here whether it resolved or rejected, so it can't overwrite a
      // newer search.
      if (request.signal.aborted) return;
      setSearch({ searching: false, suggestions: places.slice(0, MOST_SUGGESTIONS) });
    };
    const timer = setTimeout(() => {
      // The former places stay visible while the new ones are on their way.
      setSearch(({ suggestions }) => ({ searching: true, suggestions }));
      createCommunitiesApi(api)
        .geoSearch(wanted, request.signal)
        .then(settle, () => settle([]));
    }, GEO_SEARCH_DEBOUNCE_MS);
    return () => {
      clearTimeout(timer);
      request.abort();
      // An aborted request never settles the state, so a search cut short has to lower `searching`
      // here.
      setSearch((current) => (current.searching ? NOTHING : current));
    };
  }, [wanted, api]);
  return search;
}
