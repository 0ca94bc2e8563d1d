/*
 * Scores seven planets by the signs they occupy in sixteen divisional charts. Each placement earns
 * points by how the planet stands to the lord of the sign, and each of four schemes weighs those
 * points into a score out of 20. The relation joins a fixed table of natural friendships with a
 * temporary one taken from the natal signs, so the d1 signs are worked out before any division is
 * judged. The divisions are computed once for each planet and shared by its four scores.
 */
import { type GrahaId, SHADBALA_PLANETS } from "./astro";
import type { AstroChart } from "./astro-chart";
import { type AstroVarga, VARGA_CATALOG, vargaPosition } from "./varga";
import { forPlanets, type Planet, signLord } from "./zodiac";

export const VIMSOPAKA_PLANETS = SHADBALA_PLANETS;

export const VIMSOPAKA_SCHEMES = [
  { id: "shad", label: "6 варг" },
  { id: "sapta", label: "7 варг" },
  { id: "dasha", label: "10 варг" },
  { id: "shodasha", label: "16 варг" },
] as const;
export type VimsopakaScheme = (typeof VIMSOPAKA_SCHEMES)[number]["id"];

/** Each scheme's weights make 20; a chart that it does not name has none. */
export const VIMSOPAKA_WEIGHTS: Record<VimsopakaScheme, Partial<Record<AstroVarga, number>>> = {
  shad: { d1: 6, d2: 2, d3: 4, d9: 5, d12: 2, d30: 1 },
  // Meant as they stand, though other tables give d7 2.5, d9 4.5, d12 2 and d30 1.
  sapta: { d1: 5, d2: 2, d3: 3, d7: 1, d9: 2.5, d12: 4.5, d30: 2 },
  dasha: { d1: 3, d2: 1.5, d3: 1.5, d7: 1.5, d9: 1.5, d10: 1.5, d12: 1.5, d16: 1.5, d30: 1.5, d60: 5 },
  shodasha: {
    d1: 3.5,
    d2: 1,
    d3: 1,
    d4: 0.5,
    d7: 0.5,
    d9: 3,
    d10: 0.5,
    d12: 0.5,
    d16: 2,
    d20: 0.5,
    d24: 0.5,
    d27: 0.5,
    d30: 1,
    d40: 0.5,
    d45: 0.5,
    d60: 4,
  },
};

/**
 * Read from the planet's own side, and not always mutual: mercury is the moon's friend, while the
 * moon is mercury's enemy. A lord in neither list is neutral.
 */
const NATURAL_RELATIONS: Record<Planet, { friends: readonly Planet[]; enemies: readonly Planet[] }> = {
  sun: { friends: ["moon", "mars", "jupiter"], enemies: ["venus", "saturn"] },
  moon: { friends: ["sun", "mercury"], enemies: [] },
  mars: { friends: ["sun", "moon", "jupiter"], enemies: ["mercury"] },
  mercury: { friends: ["sun", "venus"], enemies: ["moon"] },
  jupiter: { friends: ["sun", "moon", "mars"], enemies: ["mercury", "venus"] },
  venus: { friends: ["mercury", "saturn"], enemies: ["sun", "moon"] },
  saturn: { friends: ["mercury", "venus"], enemies: ["sun", "moon", "mars"] },
};

/** The houses, counted from a planet, in which another is its friend for the time. */
const FRIENDLY_HOUSES: readonly number[] = [2, 3, 4, 10, 11, 12];

const OWN_SIGN_VISHWA = 20;

export interface VimsopakaDivision {
  varga: AstroVarga;
  rashi: number;
  lord: Planet;
  vishwa: number;
}

/**
 * divisions holds an entry for each chart of the catalogue, including those that a scheme gives no
 * weight.
 */
export interface VimsopakaPlanet {
  graha: Planet;
  divisions: VimsopakaDivision[];
  scores: Record<VimsopakaScheme, number>;
}

export type VimsopakaResult =
  | { status: "unavailable"; reason: "time-unknown" | "invalid-positions" }
  | {
      status: "available";
      method: "parashari-varga-vishwa-natal-compound-v1";
      friendshipBasis: "d1";
      planets: VimsopakaPlanet[];
    };

/** The points, out of 20, of a planet in a sign of a divisional chart. */
export function vargaVishwa(
  planet: Planet,
  vargaSign: number,
  natalSigns: Readonly<Record<Planet, number>>,
): number {
  return vishwaUnder(lordOf(vargaSign), planet, natalSigns);
}

export function vimsopakaBala(chart: AstroChart): VimsopakaResult {
  if (chart.timeAccuracy === "unknown") return { status: "unavailable", reason: "time-unknown" };

  const longitudes = new Map<GrahaId, number>(chart.grahas.map(({ graha, longitude }) => [graha, longitude]));
  // A graha listed twice makes the map smaller than the list. Each longitude given must be finite,
  // also those of grahas that are not scored, but only the seven planets have to be present.
  const sound =
    longitudes.size === chart.grahas.length &&
    [...longitudes.values()].every(Number.isFinite) &&
    VIMSOPAKA_PLANETS.every((planet) => longitudes.has(planet));
  if (!sound) return { status: "unavailable", reason: "invalid-positions" };

  const signIn = (planet: Planet, varga: AstroVarga) =>
    vargaPosition(longitudes.get(planet) ?? NaN, varga).rashi;
  // The temporary friendships use these d1 signs for each division, never the signs of the
  // division itself.
  const natalSigns = forPlanets((planet) => signIn(planet, "d1"));
  return {
    status: "available",
    method: "parashari-varga-vishwa-natal-compound-v1",
    friendshipBasis: "d1",
    planets: VIMSOPAKA_PLANETS.map((planet) => {
      // The lord is looked up here and handed on, because the result shows it beside the points.
      const divisions = VARGA_CATALOG.map(({ id }) => {
        const rashi = signIn(planet, id);
        const lord = lordOf(rashi);
        return { varga: id, rashi, lord, vishwa: vishwaUnder(lord, planet, natalSigns) };
      });
      const scores = {
        shad: scoreOf(divisions, "shad"),
        sapta: scoreOf(divisions, "sapta"),
        dasha: scoreOf(divisions, "dasha"),
        shodasha: scoreOf(divisions, "shodasha"),
      };
      return { graha: planet, divisions, scores };
    }),
  };
}

/**
 * Turns a number outside 1 to 12 into an error, so that no points are given for a sign that does
 * not exist.
 */
function lordOf(vargaSign: number): Planet {
  const lord = signLord(vargaSign);
  if (!lord) throw new RangeError("Invalid varga sign");
  return lord;
}

/**
 * Adds two relations, the natural one from -1 to 1 and the temporary one of -1 or 1, and turns the
 * sum into points from 5 to 18.
 */
function vishwaUnder(lord: Planet, planet: Planet, natalSigns: Readonly<Record<Planet, number>>): number {
  // Has to come first: a planet is not in its own lists and stands in the first house from itself,
  // so it would otherwise pass for a neutral lord and get 7.
  if (lord === planet) return OWN_SIGN_VISHWA;
  const { friends, enemies } = NATURAL_RELATIONS[planet];
  const natural = friends.includes(lord) ? 1 : enemies.includes(lord) ? -1 : 0;
  // Counts from the planet's sign to the lord's, both included: from sign 11 to sign 2 is the
  // fourth house. Adding 12 keeps the remainder from going negative.
  const house = ((natalSigns[lord] - natalSigns[planet] + 12) % 12) + 1;
  const temporal = FRIENDLY_HOUSES.includes(house) ? 1 : -1;
  switch (natural + temporal) {
    case 2:
      return 18;
    case 1:
      return 15;
    case 0:
      return 10;
    case -1:
      return 7;
    // Only -2 is left: an enemy by nature and for the time.
    default:
      return 5;
  }
}

function scoreOf(divisions: readonly VimsopakaDivision[], scheme: VimsopakaScheme): number {
  const weights = VIMSOPAKA_WEIGHTS[scheme];
  // Each chart adds its weight in proportion to the points: a weight of 6 at 15 points gives 4.5.
  // As the weights make 20, a planet in its own sign throughout reaches 20, and no score falls
  // below 5.
  return divisions.reduce((sum, { varga, vishwa }) => sum + ((weights[varga] ?? 0) * vishwa) / 20, 0);
}
