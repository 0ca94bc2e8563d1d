import type { MediaAudiobook, MediaCategory } from "../media-api";

/** Every piece, those of a root category, or the books. */
export type SectionKey = "all" | `root:${string}` | "audiobooks";

export type MediaSection = { key: SectionKey; label: string; count: number | null };

export function rootSlugOf(section: SectionKey): string | null {
  return section.startsWith("root:") ? section.slice("root:".length) : null;
}

export function mediaSections(categories: readonly MediaCategory[], hasBooks: boolean): MediaSection[] {
  const roots = categories
    .filter(({ kind }) => kind === "root")
    .map(({ slug, title, trackCount }): MediaSection => ({
      key: `root:${slug}`,
      label: title,
      count: trackCount > 0 ? trackCount : null,
    }));
  const books: MediaSection = { key: "audiobooks", label: "Аудиокниги", count: null };
  return [{ key: "all", label: "Всё", count: null }, ...roots, ...(hasBooks ? [books] : [])];
}

/** The styles to choose from. One that is called like a section would only offer that section once more. */
export function styleChips(categories: readonly MediaCategory[]): MediaCategory[] {
  const named = ({ title }: MediaCategory) => lowerCase(title.trim());
  const roots = new Set(categories.filter(({ kind }) => kind === "root").map(named));
  return categories.filter(
    (category) => category.kind === "style" && category.trackCount > 0 && !roots.has(named(category)),
  );
}

export function filterBooks(books: readonly MediaAudiobook[], query: string): MediaAudiobook[] {
  const needle = lowerCase(query.replace(/\s+/g, " ").trim());
  return books.filter(({ title, author, reader }) =>
    [title, author, reader].some((text) => text !== null && lowerCase(text).includes(needle)),
  );
}

function lowerCase(text: string): string {
  return text.toLocaleLowerCase("ru");
}
