/*
 * Fixes the lists of book slugs, colours, colourable blocks and submission rights, plus a size
 * limit for text. `as const` keeps the literals, so union types can be derived from the lists.
 */
import { MIB } from "./sizes";

export const POTHIKA_BOOK_SLUGS = [
  "bhagavad-gita",
  "srimad-bhagavatam",
  "chaitanya-charitamrita",
  "chaitanya-bhagavata",
  "chaitanya-mangala",
  "brahma-samhita",
  "sri-ishopanishad",
  "sri-upadeshamrita",
  "sri-shikshashtaka",
  "bhakti-rasamrita-sindhu",
  "ujjvala-nilamani",
  "brihad-bhagavatamrita",
  "hari-bhakti-vilasa",
  "vedanta-sutra",
  "jaiva-dharma",
] as const;

export const POTHIKA_COLORS = ["red", "orange", "gold", "green", "blue", "violet"] as const;
/** The blocks of a verse that can be coloured. */
export const POTHIKA_COLOR_BLOCKS = ["transliterationHtml", "synonymsHtml"] as const;

/**
 * Bytes, not characters: 5,242,880 of them, and a Cyrillic letter takes two in UTF-8.
 */
export const POTHIKA_TEXT_MAX_BYTES = 5 * MIB;
/** What a submitter can claim. */
export const POTHIKA_SUBMISSION_RIGHTS = ["own_work", "permission", "public_domain"] as const;
