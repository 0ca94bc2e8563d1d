/*
 * Maps a longitude to its sign and degree in one of sixteen divisional charts. The longitude is
 * normalized and split into a natal sign and a degree within it. The degree is multiplied by the
 * chart's factor, which gives both the number of the part and the degree inside the part. A rule
 * for each chart then turns the part into a sign. Two charts go their own way: d9 counts ninths
 * round the whole circle, and d30 uses tables of unequal segments.
 */
import { normalLongitude } from "./zodiac";

/** The divisional charts. */
export const VARGA_CATALOG = [
  { id: "d1", factor: 1, name: "Раши", topic: "Основная карта" },
  { id: "d2", factor: 2, name: "Хора", topic: "Ресурсы" },
  { id: "d3", factor: 3, name: "Дреккана", topic: "Братья и сёстры" },
  { id: "d4", factor: 4, name: "Чатуртхамша", topic: "Дом и имущество" },
  { id: "d7", factor: 7, name: "Саптамша", topic: "Дети" },
  { id: "d9", factor: 9, name: "Навамша", topic: "Партнёрство" },
  { id: "d10", factor: 10, name: "Дашамша", topic: "Деятельность" },
  { id: "d12", factor: 12, name: "Двадашамша", topic: "Родители" },
  { id: "d16", factor: 16, name: "Шодашамша", topic: "Удобства и транспорт" },
  { id: "d20", factor: 20, name: "Вимшамша", topic: "Духовная практика" },
  { id: "d24", factor: 24, name: "Чатурвимшамша", topic: "Обучение" },
  { id: "d27", factor: 27, name: "Бхамша", topic: "Сильные стороны" },
  { id: "d30", factor: 30, name: "Тримшамша", topic: "Трудности" },
  { id: "d40", factor: 40, name: "Кхаведамша", topic: "Обстоятельства" },
  { id: "d45", factor: 45, name: "Акшаведамша", topic: "Общие показатели" },
  { id: "d60", factor: 60, name: "Шаштьямша", topic: "Общие показатели" },
] as const;
export type AstroVarga = (typeof VARGA_CATALOG)[number]["id"];

/**
 * The type demands a label for each id of the catalogue, so a new chart does not compile without
 * one.
 */
export const VARGA_LABELS = {
  d1: "Раши D1",
  d2: "Хора D2",
  d3: "Дреккана D3",
  d4: "Чатуртхамша D4",
  d7: "Саптамша D7",
  d9: "Навамша D9",
  d10: "Дашамша D10",
  d12: "Двадашамша D12",
  d16: "Шодашамша D16",
  d20: "Вимшамша D20",
  d24: "Чатурвимшамша D24",
  d27: "Бхамша D27",
  d30: "Тримшамша D30",
  d40: "Кхаведамша D40",
  d45: "Акшаведамша D45",
  d60: "Шаштьямша D60",
} as const satisfies Record<AstroVarga, string>;

export const VARGA_METHOD = "bphs-parashari-shodashavarga-v1";
export const VARGA_SOURCE_URL = "https://en.wikipedia.org/wiki/Brihat_Parashara_Hora_Shastra";

/**
 * rashi counts from 1 to 12, and longitude is the same place as rashi and degreeInRashi, given on
 * the full circle.
 */
export interface VargaPosition {
  rashi: number;
  degreeInRashi: number;
  longitude: number;
}

/**
 * Compares exactly, so "D9" is not an id.
 */
export function isAstroVarga(value: unknown): value is AstroVarga {
  return VARGA_CATALOG.some(({ id }) => id === value);
}

export function vargaPosition(longitude: number, varga: AstroVarga): VargaPosition {
  if (!Number.isFinite(longitude)) throw new RangeError("Longitude must be finite");
  // The type rules out other ids, but one that was cast to it still ends here.
  const entry = VARGA_CATALOG.find(({ id }) => id === varga);
  if (!entry) throw new RangeError("Unsupported divisional chart");

  const { sign, degree } = placeInVarga(normalLongitude(longitude), entry);
  // Signs that run on are brought back here: 14 becomes 2, which starts at 60 degrees and is the
  // third rashi.
  const start = (sign % 12) * 30;
  return {
    rashi: (sign % 12) + 1,
    degreeInRashi: degree,
    longitude: normalLongitude(start + degree),
  };
}

// From here on signs count from 0, so the odd signs are 0, 2, 4 and so on.

interface VargaPlace {
  /** May run on past the twelfth sign. */
  sign: number;
  degree: number;
}

function placeInVarga(longitude: number, { id, factor }: (typeof VARGA_CATALOG)[number]): VargaPlace {
  const natalSign = Math.floor(longitude / 30);
  const natalDegree = longitude - 30 * natalSign;
  if (id === "d30") return placeInTrimshamsha(natalSign, natalDegree);

  // For 42.35 in d10 the natal degree is 12.35, stretched to 123.5: part 4, degree 3.5. The natal
  // sign is 1, an even one, so the sign is 1 + 8 + 4 = 13, which is the second rashi.
  const stretched = natalDegree * factor;
  const part = Math.floor(stretched / 30);
  const degree = stretched % 30;
  if (id !== "d9") return { sign: signOfPart(id, natalSign, part), degree };

  // The circle has 108 ninths, and counting them from the whole longitude avoids the rounding of
  // the subtraction above. For 140 / 3 this gives 14, while natal sign 1 and part 4 give only 13,
  // with a degree just under 30.
  const ninth = Math.floor((longitude * 108) / 360);
  // Where a ninth begins, rounding may leave the degree behind at the end of the ninth before.
  return { sign: ninth, degree: ninth > natalSign * 9 + part ? 0 : degree };
}

/**
 * Gives the sign of a part, counted from 0 and not yet brought back into the circle. Where a rule
 * asks for odd or even, it means the natal sign.
 */
function signOfPart(varga: Exclude<AstroVarga, "d9" | "d30">, natalSign: number, part: number): number {
  const odd = natalSign % 2 === 0;
  switch (varga) {
    case "d1":
      return natalSign;
    case "d2":
      // Only two signs occur: the first half of an odd sign and the second half of an even one
      // give 4, the other halves 3.
      return odd === (part === 0) ? 4 : 3;
    case "d3":
      return natalSign + 4 * part;
    case "d4":
      return natalSign + 3 * part;
    case "d7":
      return natalSign + (odd ? 0 : 6) + part;
    case "d10":
      return natalSign + (odd ? 0 : 8) + part;
    case "d12":
      return natalSign + part;
    case "d16":
    case "d45":
      // The count starts from sign 0, 4 or 8, by the natal sign's place in its group of three.
      return (natalSign % 3) * 4 + part;
    case "d20":
      // The same three starts in another order: 0, 8 and 16, which is 4 again.
      return (natalSign % 3) * 8 + part;
    case "d24":
      return (odd ? 4 : 3) + part;
    case "d27":
      // Starts from sign 0, 3, 6 or 9.
      return (natalSign % 4) * 3 + part;
    case "d40":
      return (odd ? 0 : 6) + part;
    case "d60":
      // From Aries in every sign, not from the sign itself.
      return part;
  }
}

interface TrimshamshaSegment {
  start: number;
  end: number;
  sign: number;
}

/**
 * The segments must follow one another without a gap from 0 to 30: the lookup takes the first
 * whose end lies beyond the degree and does not check its start.
 */
const ODD_TRIMSHAMSHA: readonly TrimshamshaSegment[] = [
  { start: 0, end: 5, sign: 0 },
  { start: 5, end: 10, sign: 10 },
  { start: 10, end: 18, sign: 8 },
  { start: 18, end: 25, sign: 2 },
  { start: 25, end: 30, sign: 6 },
];

const EVEN_TRIMSHAMSHA: readonly TrimshamshaSegment[] = [
  { start: 0, end: 5, sign: 1 },
  { start: 5, end: 12, sign: 5 },
  { start: 12, end: 20, sign: 11 },
  { start: 20, end: 25, sign: 9 },
  { start: 25, end: 30, sign: 7 },
];

function placeInTrimshamsha(natalSign: number, natalDegree: number): VargaPlace {
  const segments = natalSign % 2 === 0 ? ODD_TRIMSHAMSHA : EVEN_TRIMSHAMSHA;
  const segment = segments.find(({ end }) => natalDegree < end);
  if (!segment) throw new RangeError("Degree outside its sign");
  const { start, end, sign } = segment;
  // Stretches the segment to a full sign, whatever its width: 2.5 degrees into the one from 25 to
  // 30 become 15.
  return { sign, degree: ((natalDegree - start) * 30) / (end - start) };
}
