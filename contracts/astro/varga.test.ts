/*
 * Pins the sign and degree of longitudes in the divisional charts, by whole rows and by single
 * cases at the edges. It also holds the catalogue, the labels and the id check to one another.
 */
import { isAstroVarga, VARGA_CATALOG, VARGA_LABELS, vargaPosition } from "./varga";

/**
 * The signs come in the catalogue's order, so reordering the catalogue breaks the rows below.
 */
const inAll = (longitude: number) => VARGA_CATALOG.map(({ id }) => vargaPosition(longitude, id).rashi);

test("whole rows of signs, worked out from the rules in exact fractions", () => {
  expect(inAll(42.35)).toEqual([2, 4, 6, 5, 10, 1, 2, 6, 11, 5, 1, 3, 12, 11, 11, 1]);
  expect(inAll(221.8)).toEqual([8, 4, 12, 11, 4, 7, 7, 12, 11, 4, 1, 8, 6, 10, 10, 12]);
  expect(inAll(338.1)).toEqual([12, 4, 12, 3, 7, 6, 10, 3, 1, 10, 10, 5, 6, 5, 9, 5]);
  expect(inAll(27.6)).toEqual([1, 4, 9, 10, 7, 9, 10, 12, 3, 7, 3, 1, 7, 1, 6, 8]);
  expect(inAll(71.4)).toEqual([3, 5, 7, 6, 5, 10, 6, 7, 3, 12, 2, 5, 9, 4, 2, 11]);
  expect(inAll(301.9)).toEqual([11, 5, 11, 11, 11, 7, 11, 11, 6, 10, 6, 8, 1, 3, 7, 4]);
});

// 47.9 is 17.9 degrees into an even sign, in the segment from 12 to 20: 5.9 of 8 degrees,
// stretched to 30, is 22.125. 120.5 is exactly one sixtieth into its sign, so it opens the second
// part.
test.each([
  [45.5, "d1", 2, 15.5],
  [3.3333, "d9", 1, 29.9997],
  [3.3334, "d9", 2, 0.0006],
  [5, "d30", 11, 0],
  [47.9, "d30", 12, 22.125],
  [27.5, "d30", 7, 15],
  [120, "d60", 1, 0],
  [120.5, "d60", 2, 0],
] as const)("%d in %s", (longitude, varga, rashi, degree) => {
  const position = vargaPosition(longitude, varga);
  expect(position.rashi).toBe(rashi);
  expect(position.degreeInRashi).toBeCloseTo(degree, 9);
  expect(position.longitude).toBeCloseTo((rashi - 1) * 30 + degree, 9);
});

// 140 / 3 is the start of a ninth that has no exact binary value; the comparison is exact, so a
// degree just under 30 would fail.
test("a ninth begins with degree 0", () => {
  expect(vargaPosition(140 / 3, "d9")).toEqual({ rashi: 3, degreeInRashi: 0, longitude: 60 });
});

test("the circle closes", () => {
  for (const { id } of VARGA_CATALOG) {
    expect(vargaPosition(-30, id)).toEqual(vargaPosition(330, id));
    expect(vargaPosition(690, id)).toEqual(vargaPosition(330, id));
    expect(vargaPosition(-1e-20, id)).toEqual(vargaPosition(0, id));
    expect(vargaPosition(-360, id)).toEqual(vargaPosition(0, id));
  }
});

test("labels and ids belong to the catalogue", () => {
  expect(Object.entries(VARGA_LABELS)).toEqual(
    VARGA_CATALOG.map(({ id, name, factor }) => [id, `${name} D${factor}`]),
  );
  expect(["d9", "D9", "d5", 9].map(isAstroVarga)).toEqual([true, false, false, false]);
  // Both arguments are unusable here, and the longitude is the one reported.
  expect(() => vargaPosition(NaN, "d5" as "d9")).toThrow("Longitude must be finite");
  expect(() => vargaPosition(1, "d5" as "d9")).toThrow("Unsupported divisional chart");
});
