/*
 * Defines the locales, topics, reserved slugs and limits of the wisdom pages, with guards that
 * narrow unknown values to a locale or a topic's slug. Types and guards draw on the same two
 * lists, so a new locale is at once accepted and reserved.
 */
import { isOneOf } from "./option-list";

export const WISDOM_LOCALES = ["ru", "en", "es", "pt", "hi", "de", "fr", "it", "uk", "pl"] as const;
export type WisdomLocale = (typeof WISDOM_LOCALES)[number];
/**
 * `satisfies` proves that the default is one of the locales, yet keeps the literal type "ru".
 */
export const WISDOM_DEFAULT_LOCALE = "ru" satisfies WisdomLocale;

export const WISDOM_TITLE_MAX = 60;
export const WISDOM_DESCRIPTION_MAX = 155;
export const WISDOM_SLUG_MAX = 120;
export const WISDOM_PAGE_SIZE = 20;

/**
 * Titles come in Russian and English only; the other eight locales have none of their own here.
 */
export const WISDOM_TOPICS = [
  { slug: "gita", titleRu: "Бхагавад-гита", titleEn: "Bhagavad-gita" },
  { slug: "meditation", titleRu: "Медитация", titleEn: "Meditation" },
  { slug: "japa", titleRu: "Джапа", titleEn: "Japa" },
  { slug: "karma", titleRu: "Карма", titleEn: "Karma" },
  { slug: "yoga", titleRu: "Йога", titleEn: "Yoga" },
  { slug: "bhakti", titleRu: "Бхакти", titleEn: "Bhakti" },
  { slug: "mantra", titleRu: "Мантра", titleEn: "Mantra" },
  { slug: "philosophy", titleRu: "Философия", titleEn: "Philosophy" },
  { slug: "vegetarian", titleRu: "Вегетарианство", titleEn: "Vegetarianism" },
  { slug: "festivals", titleRu: "Праздники", titleEn: "Festivals" },
  { slug: "scriptures", titleRu: "Шастры", titleEn: "Scriptures" },
  { slug: "practice", titleRu: "Садхана", titleEn: "Practice" },
] as const;
export type WisdomTopic = (typeof WISDOM_TOPICS)[number]["slug"];

/** Taken by the pages' own addresses. */
export const WISDOM_RESERVED_SLUGS = [...WISDOM_LOCALES, "wisdom"] as const;

export function isWisdomLocale(value: unknown): value is WisdomLocale {
  return isOneOf(WISDOM_LOCALES, value);
}

export function isWisdomTopic(value: unknown): value is WisdomTopic {
  // Topics are objects, so the slugs are compared one by one; strict equality turns down null and
  // other types without conversion.
  return WISDOM_TOPICS.some(({ slug }) => slug === value);
}
