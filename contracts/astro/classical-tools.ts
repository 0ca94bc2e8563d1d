/*
 * Works out arudhas, karakas, baladi states and the Bhrigu bindu from the longitudes of a chart.
 * classicalTools gathers the longitudes, gives up when one it needs is missing, and only then
 * passes a lookup function on, so the steps after it can count on finite numbers. placeOf splits a
 * longitude into a sign, counted from 1, and a degree, and accepts values beyond the circle.
 * Nothing is stored between calls.
 */
import { type GrahaId, SHADBALA_PLANETS } from "./astro";
import type { AstroChart } from "./astro-chart";
import { isRashi, type Planet, signLord } from "./zodiac";

export const CLASSICAL_TOOLS_CONVENTION = "classical-tools-v1-seven-sign-lords";

export const CLASSICAL_TOOLS_SOURCES = [
  "Brihat Parashara Hora Shastra: Arudha padas",
  "Brihat Parashara Hora Shastra: Chara karakas",
  "Brihat Parashara Hora Shastra: Baladi avasthas",
  "Bhrigu Nadi: Bhrigu bindu",
] as const;

const BALADI_STATES = ["bala", "kumara", "yuva", "vriddha", "mrita"] as const;
export type BaladiState = (typeof BALADI_STATES)[number];

/**
 * Labels stand in the order of rank, from the greatest advancement down, and each scheme has as
 * many labels as grahas. The scheme of eight adds rahu at the end and PiK in the middle, so the
 * labels after MK shift by one place.
 */
const KARAKAS = {
  seven: {
    grahas: SHADBALA_PLANETS,
    labels: ["AK", "AmK", "BK", "MK", "PK", "GK", "DK"],
  },
  eight: {
    grahas: [...SHADBALA_PLANETS, "rahu"],
    labels: ["AK", "AmK", "BK", "MK", "PiK", "PK", "GK", "DK"],
  },
} as const;
export type KarakaScheme = keyof typeof KARAKAS;
export type KarakaLabel = (typeof KARAKAS)[KarakaScheme]["labels"][number];

export type BhriguMethod = "rahu-to-moon-forward" | "arithmetic";

export interface Arudha {
  rashi: number;
  /** Why the arudha moved on to the tenth sign. */
  exception: "same-sign" | "seventh-sign" | null;
}

/**
 * sourceRashi is the sign of the house, lordRashi the sign where its lord stands, and the
 * inherited rashi the sign where the arudha ends up.
 */
export interface HouseArudha extends Arudha {
  house: number;
  label: string;
  sourceRashi: number;
  lord: Planet;
  lordRashi: number;
  /** Its house from the lagna. */
  bhava: number;
}

export interface CharaKaraka {
  graha: GrahaId;
  /**
   * Degrees covered within the sign, from 0 to below 30; for rahu they are counted from the other
   * end, so 30 is possible and 0 is not.
   */
  advancement: number;
  karaka: KarakaLabel;
  tied: boolean;
}

export interface ClassicalTools {
  convention: typeof CLASSICAL_TOOLS_CONVENTION;
  /** Null without a lagna. */
  arudhas: HouseArudha[] | null;
  karakas: CharaKaraka[];
  avasthas: { graha: Planet; state: BaladiState }[];
  bhriguBindu: { longitude: number; rashi: number; degreeInRashi: number; method: BhriguMethod };
}

export function baladiAvastha(longitude: number): BaladiState {
  // NaN would match no state further down and come out as "mrita" through the fallback.
  if (!Number.isFinite(longitude)) throw new RangeError("Invalid longitude");
  const { rashi, degreeInRashi } = placeOf(longitude);
  // Five parts of 6 degrees each, and even signs read them backward: 59.9 is 29.9 degrees into
  // sign 2, part 4, which gives state 4 - 4 = 0, "bala". The cap holds the index at the last state
  // should the division round up to 5.
  const part = Math.min(Math.floor(degreeInRashi / 6), 4);
  return BALADI_STATES[rashi % 2 === 1 ? part : 4 - part] ?? "mrita";
}

/** As far from the lord's sign as that sign is from the source; never the source itself or its seventh. */
export function arudhaRashi(sourceRashi: number, lordRashi: number): Arudha {
  // Checked first because the wrapping below would turn any whole number into a plausible sign.
  if (!isRashi(sourceRashi) || !isRashi(lordRashi)) throw new RangeError("Invalid rashi");
  // With signs counted from 0 this is twice the lord less the source; the -1 and +1 convert from
  // and to counting from 1. Source 5 with its lord in 2 gives 4 - 5 - 1 = -2, wrapped to 10, so
  // sign 11.
  const candidate = wrapped(2 * lordRashi - sourceRashi - 1, 12) + 1;
  const distance = wrapped(candidate - sourceRashi, 12);
  if (distance !== 0 && distance !== 6) return { rashi: candidate, exception: null };
  // The tenth sign counts the candidate itself as the first, so it lies nine further on: 11
  // becomes (11 + 8) mod 12 + 1 = 8.
  return {
    rashi: wrapped(candidate + 8, 12) + 1,
    exception: distance === 0 ? "same-sign" : "seventh-sign",
  };
}

/** Null when a longitude that the tools need is missing. */
export function classicalTools(
  chart: AstroChart,
  scheme: KarakaScheme = "seven",
  bhriguMethod: BhriguMethod = "rahu-to-moon-forward",
): ClassicalTools | null {
  const longitudes = new Map<GrahaId, number>(chart.grahas.map(({ graha, longitude }) => [graha, longitude]));
  // A missing graha becomes NaN, so one check for finite numbers covers both absent and broken
  // longitudes.
  const longitudeOf = (graha: GrahaId) => longitudes.get(graha) ?? NaN;
  // Rahu is needed in either scheme, for the Bhrigu bindu. Ketu is used nowhere here and may be
  // missing.
  const needed = KARAKAS.eight.grahas.map(longitudeOf);
  if (chart.lagna) needed.push(chart.lagna.longitude);
  if (!needed.every(Number.isFinite)) return null;

  // An unknown time of birth drops the lagna even if the chart has one. The other tools don't use
  // it and are still worked out.
  const lagna = chart.timeAccuracy === "unknown" ? null : chart.lagna;
  return {
    convention: CLASSICAL_TOOLS_CONVENTION,
    arudhas: lagna ? arudhasFrom(placeOf(lagna.longitude).rashi, longitudeOf) : null,
    karakas: karakasOf(scheme, longitudeOf),
    avasthas: SHADBALA_PLANETS.map((graha) => ({ graha, state: baladiAvastha(longitudeOf(graha)) })),
    bhriguBindu: bhriguBindu(longitudeOf("rahu"), longitudeOf("moon"), bhriguMethod),
  };
}

function arudhasFrom(lagnaRashi: number, longitudeOf: (graha: GrahaId) => number): HouseArudha[] {
  return Array.from({ length: 12 }, (_, index) => {
    const house = index + 1;
    // The houses take whole signs in turn from the lagna: with the lagna in sign 11, the third
    // house has (11 + 2 - 1) mod 12 + 1 = 1.
    const sourceRashi = wrapped(lagnaRashi + index - 1, 12) + 1;
    const lord = signLord(sourceRashi);
    if (!lord) throw new RangeError("Invalid rashi");
    const lordRashi = placeOf(longitudeOf(lord)).rashi;
    const arudha = arudhaRashi(sourceRashi, lordRashi);
    // Counts the lagna's sign as the first house: an arudha in 8 with the lagna in 5 is in house
    // 4.
    const bhava = wrapped(arudha.rashi - lagnaRashi, 12) + 1;
    return { house, label: arudhaLabel(house), sourceRashi, lord, lordRashi, bhava, ...arudha };
  });
}

function arudhaLabel(house: number): string {
  if (house === 1) return "A1 · AL";
  if (house === 12) return "A12 · UL";
  return `A${house}`;
}

/** Grahas that stand equal share the label of the first place; the labels of their other places go to nobody. */
function karakasOf(scheme: KarakaScheme, longitudeOf: (graha: GrahaId) => number): CharaKaraka[] {
  const { grahas, labels } = KARAKAS[scheme];
  // map makes a new array, so the sort leaves the shared list in KARAKAS as it was.
  const ranked = grahas
    .map((graha) => {
      const { degreeInRashi } = placeOf(longitudeOf(graha));
      // Rahu moves backward through its sign.
      return { graha, advancement: graha === "rahu" ? 30 - degreeInRashi : degreeInRashi };
    })
    .sort((a, b) => b.advancement - a.advancement);
  return ranked.map((entry) => {
    const equals = ranked.filter(({ advancement }) => advancement === entry.advancement);
    // The first entry with the same advancement sets the place, so two leaders both get labels[0]
    // and the next graha gets labels[2]. Only exactly equal numbers count as a tie.
    const place = ranked.findIndex(({ advancement }) => advancement === entry.advancement);
    return { ...entry, karaka: labels[place] ?? "DK", tied: equals.length > 1 };
  });
}

function bhriguBindu(rahu: number, moon: number, method: BhriguMethod): ClassicalTools["bhriguBindu"] {
  const [from, to] = [wrapped(rahu, 360), wrapped(moon, 360)];
  // The forward way takes half the arc from rahu to the moon in the direction of growing
  // longitude: from 100 to 40 it is 300 degrees, and 100 + 150 = 250. The arithmetic mean of the
  // same two is 70.
  const longitude =
    method === "arithmetic" ? (from + to) / 2 : wrapped(from + wrapped(to - from, 360) / 2, 360);
  return { longitude, ...placeOf(longitude), method };
}

function placeOf(longitude: number): { rashi: number; degreeInRashi: number } {
  const degreeInRashi = wrapped(longitude, 30);
  // Worked out from the degree, so that rounding at a sign's edge can't give the next sign with the last degree.
  const sign = Math.round((wrapped(longitude, 360) - degreeInRashi) / 30);
  // Just below 0, at -4e-15, the full circle rounds to 0 while the degree stays near 30. The sign
  // is then -1, and wrapping makes it the twelfth.
  return { rashi: wrapped(sign, 12) + 1, degreeInRashi };
}

function wrapped(value: number, size: number): number {
  // The remainder in JavaScript keeps the sign of the value: -2 % 12 is -2. Adding the size gives
  // 10, and the second remainder brings values that were already positive back into range.
  return ((value % size) + size) % size;
}
