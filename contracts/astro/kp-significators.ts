/*
 * Finds which houses each of nine grahas signifies, and turns that round to list the grahas for
 * each house. A longitude is first placed in its nakshatra, then in a sub and a sub-sub, each
 * divided in the same proportions. kpSignificators refuses a chart by stages: birth time, house
 * system, cusps, positions. Only then does it build the planets, and it builds the houses from
 * them, so the two views cannot disagree.
 */
import type { GrahaId } from "./astro";
import type { AstroChart } from "./astro-chart";
import { VIMSHOTTARI_SEQUENCE, type VimshottariPart, vimshottariParts } from "./vimshottari";
import { normalLongitude, type Planet, signLord } from "./zodiac";

export const KP_SIGNIFICATOR_SOURCE = "Krishnamurti Paddhati: four-step significators";

/**
 * The order here is the order of the planets in the result, and of the grahas within each house's
 * levels.
 */
export const KP_GRAHAS = [
  "sun",
  "moon",
  "mars",
  "mercury",
  "jupiter",
  "venus",
  "saturn",
  "rahu",
  "ketu",
] as const satisfies readonly GrahaId[];

/**
 * In degrees: 27 of these make the circle.
 */
const NAKSHATRA_WIDTH = 40 / 3;

export interface StellarLords {
  longitude: number;
  nakshatra: number;
  starLord: GrahaId;
  subLord: GrahaId;
  subSubLord: GrahaId;
  /**
   * These bounds are on the normalized longitude's scale. Within 1e-11 of a boundary the longitude
   * may lie just before subStartsAt, since it is counted to the next part.
   */
  subStartsAt: number;
  subEndsAt: number;
  subSubStartsAt: number;
  subSubEndsAt: number;
}

/** From the strongest to the weakest. */
export interface KpLevels<T> {
  l1: T[];
  l2: T[];
  l3: T[];
  l4: T[];
}

export interface KpPlanet {
  graha: GrahaId;
  starLord: GrahaId;
  occupiedHouse: number;
  levels: KpLevels<number>;
}

export interface KpHouse {
  house: number;
  cusp: number;
  signLord: Planet;
  starLord: GrahaId;
  subLord: GrahaId;
  subSubLord: GrahaId;
  levels: KpLevels<GrahaId>;
}

export type KpUnavailableReason =
  "time-unknown" | "select-placidus" | "houses-unavailable" | "invalid-positions";

export type KpSignificators =
  | { status: "unavailable"; reason: KpUnavailableReason }
  | {
      status: "available";
      method: "kp-four-step-placidus-no-node-ownership-v1";
      nodeOwnership: "none";
      nodeRepresentation: "not-included";
      zodiacBasis: "selected-chart";
      planets: KpPlanet[];
      houses: KpHouse[];
    };

/**
 * Takes any finite longitude, also a negative one or one past 360. For 42.35 the nakshatra is the
 * fourth, from 40 to 53.33, and its lord is the moon. The sub is rahu's, from 41.89 to 43.89, and
 * the sub-sub is jupiter's, from 42.19 to 42.46.
 */
export function stellarLords(longitude: number): StellarLords {
  if (!Number.isFinite(longitude)) throw new RangeError("Longitude must be finite");
  const normal = normalLongitude(longitude);
  // Counts from 0. Multiplying before dividing keeps a boundary such as 40 whole: 360 / 120 is 3.
  const nakshatra = Math.floor((normal * 9) / 120);
  const star = VIMSHOTTARI_SEQUENCE[nakshatra % 9];
  if (!star) throw new RangeError("Invalid stellar interval");
  const [starLord] = star;
  // The division begins with the star's own lord, and the next one with the sub's own lord.
  const sub = partAt(normal, vimshottariParts(starLord, (nakshatra * 120) / 9, NAKSHATRA_WIDTH));
  const subSub = partAt(normal, vimshottariParts(sub.lord, sub.start, sub.end - sub.start));
  return {
    longitude: normal,
    nakshatra: nakshatra + 1,
    starLord,
    subLord: sub.lord,
    subSubLord: subSub.lord,
    subStartsAt: sub.start,
    subEndsAt: sub.end,
    subSubStartsAt: subSub.start,
    subSubEndsAt: subSub.end,
  };
}

export function kpSignificators(chart: AstroChart): KpSignificators {
  if (chart.timeAccuracy === "unknown") return unavailable("time-unknown");
  if (chart.calculation?.options.houses !== "placidus") return unavailable("select-placidus");
  // Cusps are not even looked at when their calculation is marked unavailable.
  const houses = chart.calculation.houseCalculation?.status === "unavailable" ? null : housesOf(chart);
  if (!houses) return unavailable("houses-unavailable");

  const places = new Map<GrahaId, number>(chart.grahas.map(({ graha, longitude }) => [graha, longitude]));
  // A graha listed twice makes the map smaller than the list. Grahas beyond the nine are allowed,
  // but their longitudes must be finite too.
  const sound =
    places.size === chart.grahas.length &&
    [...places.values()].every(Number.isFinite) &&
    KP_GRAHAS.every((graha) => places.has(graha));
  if (!sound) return unavailable("invalid-positions");

  const longitudeOf = (graha: GrahaId) => normalLongitude(places.get(graha) ?? NaN);
  // Measured forward from the cusp, so a house may run over 0: with a cusp at 350 and a gap of 30,
  // a graha at 5 is 15 in. A graha exactly on a cusp belongs to the house that begins there.
  const occupiedBy = (graha: GrahaId) =>
    houses.find(({ cusp, gap }) => normalLongitude(longitudeOf(graha) - cusp) < gap)?.house ?? 0;
  // Goes by the sign on the cusp. Rahu and ketu rule no sign, so for them the list is empty, and
  // so is l3 of a planet whose star lord is one of them.
  const ownedBy = (graha: GrahaId) =>
    houses.filter((house) => house.signLord === graha).map(({ house }) => house);

  const planets = KP_GRAHAS.map((graha): KpPlanet => {
    const { starLord } = stellarLords(longitudeOf(graha));
    const occupiedHouse = occupiedBy(graha);
    // l1 and l3 look at the star lord, l2 and l4 at the graha itself.
    const levels = {
      l1: [occupiedBy(starLord)],
      l2: [occupiedHouse],
      l3: ownedBy(starLord),
      l4: ownedBy(graha),
    };
    return { graha, starLord, occupiedHouse, levels };
  });
  return {
    status: "available",
    method: "kp-four-step-placidus-no-node-ownership-v1",
    nodeOwnership: "none",
    nodeRepresentation: "not-included",
    zodiacBasis: "selected-chart",
    planets,
    houses: houses.map(({ house, cusp, signLord }) => {
      const { starLord, subLord, subSubLord } = stellarLords(cusp);
      // The planets' table read the other way: a graha stands at a level of this house if the
      // house stands at that level of the graha.
      const at = (level: keyof KpLevels<number>) =>
        planets.filter(({ levels }) => levels[level].includes(house)).map(({ graha }) => graha);
      const levels = { l1: at("l1"), l2: at("l2"), l3: at("l3"), l4: at("l4") };
      return { house, cusp, signLord, starLord, subLord, subSubLord, levels };
    }),
  };
}

function unavailable(reason: KpUnavailableReason): KpSignificators {
  return { status: "unavailable", reason };
}

interface House {
  house: number;
  cusp: number;
  /** How far it is to the next cusp. */
  gap: number;
  signLord: Planet;
}

/** Null unless the cusps go once round the circle and each house is narrower than half of it. */
function housesOf({ houseCusps }: AstroChart): House[] | null {
  if (houseCusps?.length !== 12 || !houseCusps.every(Number.isFinite)) return null;
  const cusps = houseCusps.map(normalLongitude);
  const houses = cusps.flatMap((cusp, index) => {
    // The twelfth house runs to the first cusp. Normalizing carries the gap over 0: from 350 to 20
    // it is 30.
    const gap = normalLongitude((cusps[(index + 1) % 12] ?? NaN) - cusp);
    const lord = signLord(Math.floor(cusp / 30) + 1);
    // A house that fails is dropped here, and the count of twelve below then rejects the whole
    // set.
    return lord && gap > 0 && gap < 180 ? [{ house: index + 1, cusp, gap, signLord: lord }] : [];
  });
  // Narrow gaps alone are not enough: cusps that go twice round could each be less than 180 apart,
  // but would add up to 720. The tolerance is for rounding in the sum.
  const round = houses.reduce((sum, { gap }) => sum + gap, 0);
  return houses.length === 12 && Math.abs(round - 360) <= 1e-7 ? houses : null;
}

/** A longitude within rounding of a part's end belongs to the next; the last part takes what is left. */
function partAt(longitude: number, parts: readonly VimshottariPart[]): VimshottariPart {
  // Relies on the parts being in ascending order, since the first that fits is taken.
  const part = parts.find(({ end }) => longitude < end && end - longitude > 1e-11) ?? parts.at(-1);
  if (!part) throw new RangeError("Invalid stellar interval");
  return part;
}
