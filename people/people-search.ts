/** The directory searches when so much time has passed since the last key. */
export const PEOPLE_SEARCH_DEBOUNCE_MS = 350;
export const PEOPLE_SEARCH_PAGE_SIZE = 20;

type Texts = {
  /** What the search box holds. */
  typed: string;
  /** The newest search, answered or not. */
  asked: string;
  /** The one whose results are shown. */
  shown: string;
};

/** A list goes on only under the text that it was found for. */
export function canLoadMore({ typed, asked, shown }: Texts): boolean {
  return typed.trim() === shown.trim() && asked.trim() === shown.trim();
}

export function directoryEmptyMessage(query: string): string {
  return query.trim()
    ? "Ничего не нашлось. Попробуйте другое имя или город."
    : "В справочнике пока никого нет.";
}
