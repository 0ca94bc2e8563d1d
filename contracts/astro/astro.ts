// Names

export const GRAHA_IDS = [
  "sun",
  "moon",
  "mercury",
  "venus",
  "mars",
  "jupiter",
  "saturn",
  "rahu",
  "ketu",
] as const;
/**
 * The type follows the list, so a graha added there breaks the compilation of the name tables
 * below until each has an entry for it.
 */
export type GrahaId = (typeof GRAHA_IDS)[number];

/** The first sign has the number 1. */
export const RASHI_NAMES = [
  "Меша",
  "Вришабха",
  "Митхуна",
  "Карка",
  "Симха",
  "Канья",
  "Тула",
  "Вришчика",
  "Дхану",
  "Макара",
  "Кумбха",
  "Мина",
] as const;

/**
 * Runs in the same order as RASHI_NAMES, so a sign number finds the same sign in both lists, at
 * the index one below it.
 */
export const COMPATIBILITY_RASHI_NAMES = [
  "Овен",
  "Телец",
  "Близнецы",
  "Рак",
  "Лев",
  "Дева",
  "Весы",
  "Скорпион",
  "Стрелец",
  "Козерог",
  "Водолей",
  "Рыбы",
] as const;

/** The first nakshatra has the number 1. */
export const NAKSHATRA_NAMES = [
  "Ашвини",
  "Бхарани",
  "Криттика",
  "Рохини",
  "Мригашира",
  "Ардра",
  "Пунарвасу",
  "Пушья",
  "Ашлеша",
  "Магха",
  "Пурва Пхалгуни",
  "Уттара Пхалгуни",
  "Хаста",
  "Читра",
  "Свати",
  "Вишакха",
  "Анурадха",
  "Джьештха",
  "Мула",
  "Пурва Ашадха",
  "Уттара Ашадха",
  "Шравана",
  "Дхаништха",
  "Шатабхиша",
  "Пурва Бхадрапада",
  "Уттара Бхадрапада",
  "Ревати",
] as const;

/**
 * Looked up by id, so the order of GRAHA_IDS doesn't matter here. The satisfies clause demands an
 * entry for each id and as const keeps the exact texts as types.
 */
export const GRAHA_NAMES = {
  sun: "Сурья",
  moon: "Чандра",
  mercury: "Будха",
  venus: "Шукра",
  mars: "Мангала",
  jupiter: "Гуру",
  saturn: "Шани",
  rahu: "Раху",
  ketu: "Кету",
} as const satisfies Record<GrahaId, string>;

export const GRAHA_ABBR = {
  sun: "Су",
  moon: "Ча",
  mercury: "Бу",
  venus: "Шу",
  mars: "Ма",
  jupiter: "Гу",
  saturn: "Ша",
  rahu: "Ра",
  ketu: "Ке",
} as const satisfies Record<GrahaId, string>;

/**
 * Another set of names for the same ids; Rahu and Ketu read the same in both.
 */
export const COMPATIBILITY_GRAHA_NAMES = {
  sun: "Солнце",
  moon: "Луна",
  mercury: "Меркурий",
  venus: "Венера",
  mars: "Марс",
  jupiter: "Юпитер",
  saturn: "Сатурн",
  rahu: "Раху",
  ketu: "Кету",
} as const satisfies Record<GrahaId, string>;

// Readings

export const ASTRO_SECTIONS = [
  "overview",
  "lagna",
  "moon_nakshatra",
  "dasha_current",
  "career",
  "relationships",
  "strengths",
  "practice",
] as const;
export type AstroSection = (typeof ASTRO_SECTIONS)[number];

/**
 * A section added to ASTRO_SECTIONS needs its title here before the code compiles.
 */
export const ASTRO_SECTION_TITLES = {
  overview: "Общий обзор",
  lagna: "Лагна и характер",
  moon_nakshatra: "Накшатра Луны",
  dasha_current: "Текущий период",
  career: "Дело и призвание",
  relationships: "Отношения",
  strengths: "Сильные стороны",
  practice: "Духовная практика",
} as const satisfies Record<AstroSection, string>;

/** The nodes take no part. */
export const SHADBALA_PLANETS = ["sun", "moon", "mars", "mercury", "jupiter", "venus", "saturn"] as const;

export const SHADBALA_COMPONENTS = [
  "uchcha",
  "saptavargaja",
  "ojayugma",
  "kendradi",
  "drekkana",
  "sthana",
  "nathonnatha",
  "tribhaga",
  "paksha",
  "varshaMasaDinaHora",
  "ayana",
  "yuddha",
  "kala",
  "dig",
  "cheshta",
  "drik",
  "naisargika",
  "ishta",
  "kashta",
] as const;

// Guna milan

export const ASTRO_COMPATIBILITY_PURPOSES = ["family", "business", "friendship", "service"] as const;
export type AstroCompatibilityPurpose = (typeof ASTRO_COMPATIBILITY_PURPOSES)[number];

export const ASTRO_PURPOSE_TITLES = {
  family: "Семья",
  business: "Дело",
  friendship: "Дружба",
  service: "Служение",
} as const satisfies Record<AstroCompatibilityPurpose, string>;

/**
 * The weights run from 1 to 8 and add up to 36. A change reaches each purpose that counts the
 * koota: one more point for temperament raises the maximum of all four.
 */
export const GUNA_MILAN_KOOTA_MAX = {
  temperament: 1,
  vashya: 2,
  tara: 3,
  yoni: 4,
  grahaMaitri: 5,
  gana: 6,
  bhakoot: 7,
  nadi: 8,
} as const;
export type GunaMilanKoota = keyof typeof GUNA_MILAN_KOOTA_MAX;

export const GUNA_MILAN_KOOTA_TITLES = {
  temperament: "Варна",
  vashya: "Взаимное притяжение",
  tara: "Звёздная совместимость",
  yoni: "Природная близость",
  grahaMaitri: "Дружба владык знаков",
  gana: "Склад характера",
  bhakoot: "Совместимость знаков",
  nadi: "Жизненная энергия",
} as const satisfies Record<GunaMilanKoota, string>;

/**
 * Family counts all eight, 36 points. Business goes without yoni and nadi, 36 - 4 - 8 = 24;
 * friendship also drops bhakoot, which leaves 17, and service drops vashya as well, which leaves
 * 15. A koota listed twice would be counted twice.
 */
export const PURPOSE_KOOTAS: Record<AstroCompatibilityPurpose, readonly GunaMilanKoota[]> = {
  family: ["temperament", "vashya", "tara", "yoni", "grahaMaitri", "gana", "bhakoot", "nadi"],
  business: ["temperament", "vashya", "tara", "grahaMaitri", "gana", "bhakoot"],
  friendship: ["temperament", "vashya", "tara", "grahaMaitri", "gana"],
  service: ["temperament", "tara", "grahaMaitri", "gana"],
};

/**
 * Runs while the module loads, before the line of sumOf is reached. That works because function
 * declarations are hoisted; an arrow function in a const would throw here.
 */
export const GUNA_MILAN_MAX_TOTAL = sumOf(Object.values(GUNA_MILAN_KOOTA_MAX));

export function gunaMilanMaxFor(purpose: AstroCompatibilityPurpose): number {
  // Friendship, for example, becomes 1 + 2 + 3 + 5 + 6 = 17.
  return sumOf(PURPOSE_KOOTAS[purpose].map((koota) => GUNA_MILAN_KOOTA_MAX[koota]));
}

function sumOf(values: readonly number[]): number {
  return values.reduce((sum, value) => sum + value, 0);
}

// Subjects, archives and calculation

export const ASTRO_SUBJECT_NAME_MAX = 120;
/**
 * The refusals in astroSubjectDraftFromExport spell out 120 and 4000 in their texts, so a new
 * limit for names or notes has to be written there too.
 */
export const ASTRO_SUBJECT_NOTES_MAX = 4000;
export const ASTRO_ARCHIVE_TITLE_MAX = 160;
export const ASTRO_PUSH_HOUR_DEFAULT = 9;

/**
 * This list and the three after it supply the types of AstroCalculationOptions, which keeps the
 * values available at run time and those the compiler accepts the same.
 */
export const ASTRO_AYANAMSHAS = ["lahiri", "tropical", "custom"] as const;
export const ASTRO_NODES = ["mean", "true"] as const;
export const ASTRO_HOUSES = ["whole-sign", "equal", "placidus"] as const;
/**
 * Literal types, so the compiler refuses any other length, even a plain 365.
 */
export const ASTRO_DASHA_YEAR_DAYS = [365.25, 365.256364, 360] as const;

export interface AstroCalculationOptions {
  /**
   * The choice doesn't affect which members exist: customAyanamsha has to be given with lahiri and
   * tropical too, as the default shows with its 0.
   */
  ayanamsha: (typeof ASTRO_AYANAMSHAS)[number];
  /** Degrees, from -360 to 360. */
  customAyanamsha: number;
  nodes: (typeof ASTRO_NODES)[number];
  houses: (typeof ASTRO_HOUSES)[number];
  dashaYearDays: (typeof ASTRO_DASHA_YEAR_DAYS)[number];
}

/**
 * One object shared by all importers, and its type doesn't make it read-only. Other options belong
 * in a copy, as in { ...DEFAULT_ASTRO_CALCULATION, nodes: "true" }; a change made in place would
 * reach everyone.
 */
export const DEFAULT_ASTRO_CALCULATION: AstroCalculationOptions = {
  ayanamsha: "lahiri",
  customAyanamsha: 0,
  nodes: "mean",
  houses: "whole-sign",
  dashaYearDays: 365.25,
};
