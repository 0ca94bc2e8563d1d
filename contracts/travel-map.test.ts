/*
 * Checks that the labels cover exactly the listed kinds and that unknown ids fall back to the
 * other place.
 */
import { TRAVEL_MAP_PLACE_KIND_LABELS, TRAVEL_MAP_PLACE_KINDS, travelMapPlaceKindOption } from "./travel-map";

test("every kind of place has its label", () => {
  // Sorted on both sides, because the labels follow the order of the options.
  expect(Object.keys(TRAVEL_MAP_PLACE_KIND_LABELS).sort()).toEqual([...TRAVEL_MAP_PLACE_KINDS].sort());
  expect(TRAVEL_MAP_PLACE_KIND_LABELS.cafe).toBe("Вегетарианское кафе");
});

test("what is no kind counts as another place", () => {
  expect(travelMapPlaceKindOption("cafe").label).toBe("Вегетарианское кафе");
  for (const id of ["casino", "", undefined]) expect(travelMapPlaceKindOption(id).label).toBe("Другое");
});
