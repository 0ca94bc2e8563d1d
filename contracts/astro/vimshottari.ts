import type { GrahaId } from "./astro";
import type { DashaPeriod } from "./astro-chart";

/** The lords in their order, each with its years. */
export const VIMSHOTTARI_SEQUENCE = [
  ["ketu", 7],
  ["venus", 20],
  ["sun", 6],
  ["moon", 10],
  ["mars", 7],
  ["rahu", 18],
  ["jupiter", 16],
  ["saturn", 19],
  ["mercury", 17],
] as const satisfies readonly (readonly [GrahaId, number])[];

const CYCLE_YEARS = 120;

export interface VimshottariPart {
  lord: GrahaId;
  start: number;
  end: number;
}

/** Divides a span among the nine lords by their years, beginning with the first lord given. */
export function vimshottariParts(firstLord: GrahaId, start: number, width: number): VimshottariPart[] {
  const place = VIMSHOTTARI_SEQUENCE.findIndex(([lord]) => lord === firstLord);
  const boundary = (years: number) => start + (width * years) / CYCLE_YEARS;
  let years = 0;
  return [...VIMSHOTTARI_SEQUENCE.slice(place), ...VIMSHOTTARI_SEQUENCE.slice(0, place)].map(
    ([lord, lordYears]) => {
      const partStart = boundary(years);
      years += lordYears;
      return { lord, start: partStart, end: boundary(years) };
    },
  );
}

/**
 * The sub-periods of a period. One that was cut off at its beginning is divided as if it were whole, and keeps
 * the sub-periods that end after its start.
 */
export function vimshottariChildren(parent: DashaPeriod): DashaPeriod[] {
  const start = Date.parse(parent.startsAt);
  const end = Date.parse(parent.endsAt);
  const original = parent.originalStartsAt === undefined ? start : Date.parse(parent.originalStartsAt);
  const knownLord = VIMSHOTTARI_SEQUENCE.some(([lord]) => lord === parent.lord);
  // A time that can't be read is NaN, and no comparison with it holds.
  if (!knownLord || !(original <= start && start < end)) {
    throw new RangeError("Invalid Vimshottari parent period");
  }

  const parts = vimshottariParts(parent.lord, original, end - original);
  return parts.flatMap((part, index) => {
    const partStart = Math.round(part.start);
    const partEnd = index === parts.length - 1 ? end : Math.round(part.end);
    if (partEnd <= start || partEnd <= partStart) return [];
    const period = {
      lord: part.lord,
      startsAt: utcText(Math.max(partStart, start)),
      endsAt: utcText(partEnd),
    };
    return [partStart < start ? { ...period, originalStartsAt: utcText(partStart) } : period];
  });
}

/** The first of the periods that holds the instant. */
export function vimshottariPeriodAt(
  periods: readonly DashaPeriod[],
  at: Date | string,
): DashaPeriod | undefined {
  const instant = typeof at === "string" ? Date.parse(at) : at.getTime();
  return periods.find(
    (period) => Date.parse(period.startsAt) <= instant && instant < Date.parse(period.endsAt),
  );
}

function utcText(instant: number): string {
  return new Date(instant).toISOString();
}
