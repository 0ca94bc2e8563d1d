import { router } from "expo-router";
import { useState } from "react";

import { canSearchCity, hasCompleteUnionLocation, lacksCountry, toHomeLocation } from "./home-location";
import { describeUnionError } from "./union-api";
import { useUnionApi } from "./use-union-api";

import type { GeoPlace } from "@/people/communities/communities-api";
import { usePlaceSearch } from "@/people/communities/use-place-search";
import { useSession } from "@/shell/session/session-context";
import { confirmTap } from "@/shell/ui/haptics";
import { useSingleAction } from "@/shell/use-single-action";
import { useWhenInFront } from "@/shell/use-when-in-front";

const NOT_FOUND = "Не удалось найти город. Попробуйте ещё раз.";
const NOT_SAVED = "Не удалось сохранить место. Попробуйте ещё раз.";

/** The form in which a member says where they live. Once that is kept, matchmaking goes on. */
export function useHomeLocation() {
  const whenInFront = useWhenInFront();
  const { reloadUser } = useSession();
  const unionApi = useUnionApi();
  const [country, setCountry] = useState("");
  const [city, setCity] = useState("");
  const [picked, setPicked] = useState<GeoPlace | null>(null);
  const [saveError, setSaveError] = useState<string | null>(null);
  const { busy: saving, run } = useSingleAction();

  const wanted = picked === null && canSearchCity(city, country);
  const { searching, places, failure } = usePlaceSearch({
    text: wanted ? `${city.trim()}, ${country.trim()}` : "",
    ask: (signal) => unionApi.searchCities(city, country, signal),
  });

  const typed = (set: (text: string) => void) => (text: string) => {
    set(text);
    setPicked(null);
    setSaveError(null);
  };

  const save = async (place: GeoPlace) => {
    confirmTap();
    setSaveError(null);
    try {
      const account = await unionApi.saveHomeLocation(toHomeLocation(place, country));
      if (!hasCompleteUnionLocation(account)) return setSaveError(NOT_SAVED);
      reloadUser().catch(() => undefined);
      whenInFront(() => router.replace("/union"));
    } catch (error) {
      setSaveError(describeUnionError(error, NOT_SAVED));
    }
  };

  return {
    country,
    changeCountry: typed(setCountry),
    city,
    changeCity: typed(setCity),
    lacksCountry: lacksCountry(city, country),
    searching,
    /** Null until there is an answer. */
    places,
    picked,
    pick(place: GeoPlace) {
      setPicked(place);
      setCity(place.city);
      if (place.country?.trim()) setCountry(place.country);
    },
    error: saveError ?? (failure === null ? null : describeUnionError(failure, NOT_FOUND)),
    saving,
    /** Null while there is no place to save. */
    save: picked && (() => run(() => save(picked))),
  };
}
