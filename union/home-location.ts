import type { UnionAccount } from "./records";
import type { HomeLocation } from "./union-api";

import type { GeoPlace } from "@/people/communities/communities-api";

/** Fewer letters would find half the world. */
const SHORTEST_NAME = 2;

/** Matching looks for people nearby, so it needs to know where the member lives. */
export function hasCompleteUnionLocation(account: Pick<UnionAccount, "homeLocation"> | null): boolean {
  const home = account?.homeLocation;
  return Boolean(home?.city.trim() && home.country?.trim());
}

export function canSearchCity(city: string, country: string): boolean {
  return city.trim().length >= SHORTEST_NAME && country.trim().length >= SHORTEST_NAME;
}

/** Whoever began with the city waits for towns that nobody looks for. */
export function lacksCountry(city: string, country: string): boolean {
  return city.trim().length >= SHORTEST_NAME && country.trim().length < SHORTEST_NAME;
}

/** The town and its country. */
export function placeName({ city, country }: GeoPlace): string {
  return [city, country].filter((part) => part?.trim()).join(", ");
}

/** What tells a town from others of its name: its region or district. */
export function locationDetails({ city, country, displayName }: GeoPlace): string {
  const said = ["", city, country ?? ""].map((part) => part.trim().toLowerCase());
  return (displayName ?? "")
    .split(",")
    .map((part) => part.trim())
    .filter((part) => !said.includes(part.toLowerCase()))
    .join(", ");
}

/** The place as it is kept. Without a country it would be no use, so the typed one fills in. */
export function toHomeLocation(place: GeoPlace, country: string): HomeLocation {
  return { ...place, country: place.country?.trim() ? place.country : country.trim() };
}
