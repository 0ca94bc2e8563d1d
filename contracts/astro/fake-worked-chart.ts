/*
 * Puts a fixed set of longitudes into the example chart, where a test can replace single grahas or
 * the lagna.
 */
import type { GrahaId } from "./astro";
import type { AstroChart } from "./astro-chart";
import { exampleChart } from "./fake-astro-chart";

/** The chart whose results were worked out by hand, or from the tables in exact fractions. */
export function workedChart(places: Partial<Record<GrahaId, number>> = {}, lagna = 131.2): AstroChart {
  const longitudes: Record<GrahaId, number> = {
    sun: 42.35,
    moon: 221.8,
    mars: 338.1,
    mercury: 27.6,
    jupiter: 95.25,
    venus: 71.4,
    saturn: 301.9,
    rahu: 164.7,
    ketu: 344.7,
    ...places,
  };
  const chart = exampleChart();
  // Meant for longitudes from 0 to below 360: 221.8 gives 7 + 1 = 8.
  const rashiOf = (longitude: number) => Math.floor(longitude / 30) + 1;
  // Only longitudes and signs follow the arguments. Cusps, nakshatras and degrees within a sign
  // stay fixed, whatever places are passed.
  return {
    ...chart,
    grahas: chart.grahas.map((position) => {
      const longitude = longitudes[position.graha];
      return { ...position, longitude, rashi: rashiOf(longitude) };
    }),
    lagna: { longitude: lagna, rashi: rashiOf(lagna), nakshatra: 10, pada: 4 },
    houseCusps: [131, 158, 188, 220, 254, 285, 311, 338, 8, 40, 74, 105],
  };
}
