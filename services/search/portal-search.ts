import { textStart } from "@/shell/text/text-start";

export const SEARCH_MIN_QUERY = 2;
export const SEARCH_MAX_QUERY = 120;
export const CHAT_SEARCH_MIN_QUERY = 3;
/** A search starts when so much time has passed since the last key. */
export const SEARCH_DEBOUNCE_MS = 400;
/** The most rows that a group shows. */
export const SEARCH_PER_GROUP = 5;

/** What is searched for; null when that is too little. */
export function normalizeSearchQuery(text: string): string | null {
  const query = textStart(onOneLine(text), SEARCH_MAX_QUERY).trim();
  return query.length < SEARCH_MIN_QUERY ? null : query;
}

/** Fewer letters would be found in nearly every message. */
export function searchesChats(query: string): boolean {
  return query.length >= CHAT_SEARCH_MIN_QUERY;
}

export function onOneLine(text: string): string {
  return text.replace(/\s+/g, " ").trim();
}
