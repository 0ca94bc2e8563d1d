import {
  canSearchCity,
  hasCompleteUnionLocation,
  locationDetails,
  placeName,
  toHomeLocation,
} from "./home-location";

import type { GeoPlace } from "@/people/communities/communities-api";

const KAZAN: GeoPlace = { city: "Казань", country: "Россия", lat: 55.8, lon: 49.1, displayName: null };

test.each<[complete: boolean, homeLocation: GeoPlace | null]>([
  [true, KAZAN],
  [false, null],
  [false, { ...KAZAN, city: "  " }],
  [false, { ...KAZAN, country: null }],
  [false, { ...KAZAN, country: " " }],
])("complete: %p for %p", (complete, homeLocation) => {
  expect(hasCompleteUnionLocation({ homeLocation })).toBe(complete);
});

test("towns are looked for from two letters of each name on", () => {
  expect(canSearchCity(" Ка ", "Ро")).toBe(true);
  expect(canSearchCity("К ", "Россия")).toBe(false);
  expect(canSearchCity("Казань", " Р")).toBe(false);
});

test.each([
  ["Казань, городской округ Казань, Татарстан, Россия", "городской округ Казань, Татарстан"],
  ["КАЗАНЬ, , россия", ""],
  [null, ""],
])("of %p the details are %p", (displayName, details) => {
  expect(locationDetails({ ...KAZAN, displayName })).toBe(details);
});

test("the typed country stands in for one that the place lacks", () => {
  for (const country of [null, "", " "]) {
    expect(toHomeLocation({ ...KAZAN, country }, " Россия ")).toEqual(KAZAN);
    expect(placeName({ ...KAZAN, country })).toBe("Казань");
  }
  expect(toHomeLocation(KAZAN, "Татарстан")).toEqual(KAZAN);
  expect(placeName(KAZAN)).toBe("Казань, Россия");
});
