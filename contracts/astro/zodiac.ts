import type { SHADBALA_PLANETS } from "./astro";

// What the chart's computations share. Signs are numbered from 1, longitudes are degrees.

/** The seven that rule signs; rahu and ketu rule none. */
export type Planet = (typeof SHADBALA_PLANETS)[number];

const SIGN_LORDS: readonly Planet[] = [
  "mars",
  "venus",
  "mercury",
  "moon",
  "sun",
  "mercury",
  "venus",
  "mars",
  "jupiter",
  "saturn",
  "saturn",
  "jupiter",
];

/** None for a number that is no sign's. */
export function signLord(rashi: number): Planet | undefined {
  return SIGN_LORDS[rashi - 1];
}

export function isRashi(value: number): boolean {
  return Number.isInteger(value) && value >= 1 && value <= 12;
}

/** The same place of the circle, from 0 up to 360. */
export function normalLongitude(longitude: number): number {
  const rest = longitude % 360;
  const turned = rest < 0 ? rest + 360 : rest;
  // Just below 0 the sum is rounded up to the whole circle.
  return turned === 360 ? 0 : Math.abs(turned);
}

export function forPlanets<T>(valueOf: (planet: Planet) => T): Record<Planet, T> {
  return {
    sun: valueOf("sun"),
    moon: valueOf("moon"),
    mars: valueOf("mars"),
    mercury: valueOf("mercury"),
    jupiter: valueOf("jupiter"),
    venus: valueOf("venus"),
    saturn: valueOf("saturn"),
  };
}
