import { SHADBALA_PLANETS } from "./astro";
import type { AstroChart } from "./astro-chart";
import { forPlanets, isRashi, type Planet } from "./zodiac";

// Rows hold a value for each sign, the first for sign 1.

export const ASHTAKAVARGA_PLANETS = SHADBALA_PLANETS;

export type AshtakavargaContributor = "lagna" | Planet;

/** The points of each planet's row, the same in every chart. */
export const ASHTAKAVARGA_TOTALS = {
  sun: 48,
  moon: 49,
  mars: 39,
  mercury: 54,
  jupiter: 56,
  venus: 52,
  saturn: 39,
} as const satisfies Record<Planet, number>;

const ASHTAKAVARGA_TOTAL = 337;

/** For each planet's row, the houses into which a contributor puts a point, counted from its own sign. */
const BENEFIC_HOUSES: Record<Planet, Record<AshtakavargaContributor, readonly number[]>> = {
  sun: {
    lagna: [3, 4, 6, 10, 11, 12],
    sun: [1, 2, 4, 7, 8, 9, 10, 11],
    moon: [3, 6, 10, 11],
    mars: [1, 2, 4, 7, 8, 9, 10, 11],
    mercury: [3, 5, 6, 9, 10, 11, 12],
    jupiter: [5, 6, 9, 11],
    venus: [6, 7, 12],
    saturn: [1, 2, 4, 7, 8, 9, 10, 11],
  },
  moon: {
    lagna: [3, 6, 10, 11],
    sun: [3, 6, 7, 8, 10, 11],
    moon: [1, 3, 6, 7, 9, 10, 11],
    mars: [2, 3, 5, 6, 10, 11],
    mercury: [1, 3, 4, 5, 7, 8, 10, 11],
    jupiter: [1, 2, 4, 7, 8, 10, 11],
    venus: [3, 4, 5, 7, 9, 10, 11],
    saturn: [3, 5, 6, 11],
  },
  mars: {
    lagna: [1, 3, 6, 10, 11],
    sun: [3, 5, 6, 10, 11],
    moon: [3, 6, 11],
    mars: [1, 2, 4, 7, 8, 10, 11],
    mercury: [3, 5, 6, 11],
    jupiter: [6, 10, 11, 12],
    venus: [6, 8, 11, 12],
    saturn: [1, 4, 7, 8, 9, 10, 11],
  },
  mercury: {
    lagna: [1, 2, 4, 6, 8, 10, 11],
    sun: [5, 6, 9, 11, 12],
    moon: [2, 4, 6, 8, 10, 11],
    mars: [1, 2, 4, 7, 8, 9, 10, 11],
    mercury: [1, 3, 5, 6, 9, 10, 11, 12],
    jupiter: [6, 8, 11, 12],
    venus: [1, 2, 3, 4, 5, 8, 9, 11],
    saturn: [1, 2, 4, 7, 8, 9, 10, 11],
  },
  jupiter: {
    lagna: [1, 2, 4, 5, 6, 7, 9, 10, 11],
    sun: [1, 2, 3, 4, 7, 8, 9, 10, 11],
    moon: [2, 5, 7, 9, 11],
    mars: [1, 2, 4, 7, 8, 10, 11],
    mercury: [1, 2, 4, 5, 6, 9, 10, 11],
    jupiter: [1, 2, 3, 4, 7, 8, 10, 11],
    venus: [2, 5, 6, 9, 10, 11],
    saturn: [3, 5, 6, 12],
  },
  venus: {
    lagna: [1, 2, 3, 4, 5, 8, 9, 11],
    sun: [8, 11, 12],
    moon: [1, 2, 3, 4, 5, 8, 9, 11, 12],
    mars: [3, 4, 6, 9, 11, 12],
    mercury: [3, 5, 6, 9, 11],
    jupiter: [5, 8, 9, 10, 11],
    venus: [1, 2, 3, 4, 5, 8, 9, 10, 11],
    saturn: [3, 4, 5, 8, 9, 10, 11],
  },
  saturn: {
    lagna: [1, 3, 4, 6, 10, 11],
    sun: [1, 2, 4, 7, 8, 10, 11],
    moon: [3, 6, 11],
    mars: [3, 5, 6, 10, 11, 12],
    mercury: [6, 8, 9, 10, 11, 12],
    jupiter: [5, 6, 11, 12],
    venus: [6, 11, 12],
    saturn: [3, 5, 6, 11],
  },
};

/** By sign. Virgo has 6, not 5. */
const SIGN_MULTIPLIERS = [7, 10, 8, 4, 10, 6, 7, 8, 9, 5, 11, 12] as const;

const PLANET_MULTIPLIERS: Record<Planet, number> = {
  sun: 5,
  moon: 5,
  mars: 8,
  mercury: 5,
  jupiter: 10,
  venus: 7,
  saturn: 5,
};

/** The two signs of one lord. */
const SIGN_PAIRS = [
  [1, 8],
  [2, 7],
  [3, 6],
  [9, 12],
  [10, 11],
] as const;

export interface AshtakavargaShodhana {
  trikona: number[];
  ekadhipatya: number[];
  rashiPinda: number;
  grahaPinda: number;
  shodhyaPinda: number;
}

export type AshtakavargaResult =
  | { status: "unavailable"; reason: "time-unknown" | "invalid-chart" }
  | {
      status: "available";
      method: "parashara-unreduced-v1";
      bav: Record<Planet, number[]>;
      sav: number[];
      total: number;
      contributions: Record<Planet, Record<AshtakavargaContributor, number[]>>;
      shodhana: Record<Planet, AshtakavargaShodhana>;
    };

export function computeAshtakavarga(chart: AstroChart): AshtakavargaResult {
  if (chart.timeAccuracy === "unknown" || !chart.lagna) {
    return { status: "unavailable", reason: "time-unknown" };
  }
  const planetSigns = forPlanets((planet) => signOf(chart, planet));
  const signs = { lagna: chart.lagna.rashi, ...planetSigns };
  if (!Object.values(signs).every(isRashi)) return { status: "unavailable", reason: "invalid-chart" };

  const contributions = forPlanets((planet) => {
    const houses = BENEFIC_HOUSES[planet];
    const rowOf = (contributor: AshtakavargaContributor) =>
      pointsFrom(signs[contributor], houses[contributor]);
    return { lagna: rowOf("lagna"), ...forPlanets(rowOf) };
  });
  const bav = forPlanets((planet) => sumOfRows(Object.values(contributions[planet])));
  const occupied = new Set(Object.values(planetSigns));
  return {
    status: "available",
    method: "parashara-unreduced-v1",
    bav,
    sav: sumOfRows(Object.values(bav)),
    total: ASHTAKAVARGA_TOTAL,
    contributions,
    shodhana: forPlanets((planet) => {
      const trikona = trikonaShodhana(bav[planet]);
      const ekadhipatya = ekadhipatyaShodhana(trikona, occupied);
      const rashiPinda = sumOf(
        SIGN_MULTIPLIERS.map((factor, index) => factor * valueAt(ekadhipatya, index + 1)),
      );
      const grahaPinda = sumOf(
        ASHTAKAVARGA_PLANETS.map(
          (other) => PLANET_MULTIPLIERS[other] * valueAt(ekadhipatya, planetSigns[other]),
        ),
      );
      return { trikona, ekadhipatya, rashiPinda, grahaPinda, shodhyaPinda: rashiPinda + grahaPinda };
    }),
  };
}

/** Takes the smallest value of each three signs of one element from all three. */
export function trikonaShodhana(row: readonly number[]): number[] {
  checkRow(row);
  return row.map(
    (value, index) => value - Math.min(...row.filter((_, otherIndex) => otherIndex % 4 === index % 4)),
  );
}

/** Reduces each two signs of one lord, by which of them hold a planet. */
export function ekadhipatyaShodhana(row: readonly number[], occupied: ReadonlySet<number>): number[] {
  checkRow(row);
  if (![...occupied].every(isRashi)) throw new RangeError("Expected sign numbers 1..12");

  const reduced = [...row];
  for (const [first, second] of SIGN_PAIRS) {
    const values = reducePair(
      { value: valueAt(row, first), occupied: occupied.has(first) },
      { value: valueAt(row, second), occupied: occupied.has(second) },
    );
    reduced[first - 1] = values[0];
    reduced[second - 1] = values[1];
  }
  return reduced;
}

interface PairedSign {
  value: number;
  occupied: boolean;
}

function reducePair(first: PairedSign, second: PairedSign): [number, number] {
  const [a, b] = [first.value, second.value];
  if (a === 0 || b === 0 || (first.occupied && second.occupied)) return [a, b];
  if (first.occupied) return [a, b > a ? a : 0];
  if (second.occupied) return [a > b ? b : 0, b];
  return a === b ? [0, 0] : [Math.min(a, b), Math.min(a, b)];
}

/** Not a number unless the chart holds the planet exactly once. */
function signOf(chart: AstroChart, planet: Planet): number {
  const [position, ...others] = chart.grahas.filter(({ graha }) => graha === planet);
  return position && others.length === 0 ? position.rashi : NaN;
}

function pointsFrom(sign: number, houses: readonly number[]): number[] {
  return SIGN_MULTIPLIERS.map((_, index) => (houses.includes(((index + 1 - sign + 12) % 12) + 1) ? 1 : 0));
}

function sumOfRows(rows: readonly number[][]): number[] {
  return SIGN_MULTIPLIERS.map((_, index) => sumOf(rows.map((row) => valueAt(row, index + 1))));
}

function valueAt(row: readonly number[], sign: number): number {
  return row[sign - 1] ?? 0;
}

function sumOf(values: readonly number[]): number {
  return values.reduce((sum, value) => sum + value, 0);
}

function checkRow(row: readonly number[]): void {
  const whole =
    row.length === 12 && [...row].every((value) => Number.isInteger(value) && value >= 0 && value <= 8);
  if (!whole) throw new RangeError("Expected 12 BAV values in 0..8");
}
