/*
 * Fixes the highest score for each purpose and the number of signs and of distinct nakshatras, so
 * a slip in the tables shows up.
 */
import {
  ASTRO_COMPATIBILITY_PURPOSES,
  GUNA_MILAN_MAX_TOTAL,
  gunaMilanMaxFor,
  NAKSHATRA_NAMES,
  RASHI_NAMES,
} from "./astro";

test("each purpose counts its own kootas", () => {
  expect(ASTRO_COMPATIBILITY_PURPOSES.map(gunaMilanMaxFor)).toEqual([36, 24, 17, 15]);
  expect(GUNA_MILAN_MAX_TOTAL).toBe(36);
});

test("the circle is whole", () => {
  expect([RASHI_NAMES.length, new Set(NAKSHATRA_NAMES).size]).toEqual([12, 27]);
});
