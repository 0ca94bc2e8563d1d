import { useEffect, useEffectEvent, useState } from "react";

import type { GeoPlace } from "./communities-api";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";

export const PLACE_SEARCH_PAUSE_MS = 350;

type PlaceSearch = {
  searching: boolean;
  /** Null until the portal has answered. */
  places: readonly GeoPlace[] | null;
  /** Why it hasn't, null without a failure. */
  failure: unknown;
};

type Wanted = {
  /** What is typed, empty while there is nothing to look for. Each change of it starts anew. */
  text: string;
  ask: (signal: AbortSignal) => Promise<readonly GeoPlace[]>;
  /** The places found for the former text stay until those for the new one come. */
  keepFormer?: boolean;
};

const NOTHING: PlaceSearch = { searching: false, places: null, failure: null };

/** Places that fit what is typed, asked for after a pause in typing. */
export function usePlaceSearch({ text, ask, keepFormer = false }: Wanted): PlaceSearch {
  const [search, setSearch] = useState(NOTHING);
  const [attempt, setAttempt] = useState(0);
  const askNow = useEffectEvent(ask);
  if (!text && search !== NOTHING) setSearch(NOTHING);
  useReloadWhenOnline(search.failure !== null, () => setAttempt((former) => former + 1));

  useEffect(() => {
    if (!text) return;
    const request = new AbortController();
    const settle = (outcome: Partial<PlaceSearch>) => {
      if (!request.signal.aborted) setSearch({ ...NOTHING, ...outcome });
    };
    const timer = setTimeout(() => {
      setSearch(({ places }) => ({ searching: true, places, failure: null }));
      askNow(request.signal).then(
        (places) => settle({ places }),
        (failure: unknown) => settle({ failure }),
      );
    }, PLACE_SEARCH_PAUSE_MS);
    return () => {
      clearTimeout(timer);
      request.abort();
      setSearch((current) => (current.searching || !keepFormer ? NOTHING : current));
    };
  }, [text, attempt, keepFormer]);
  return search;
}
