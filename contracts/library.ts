import { fileExtensionOf } from "./file-extension";
import { isLineageId, type LineageId } from "./lineages";
import { isOneOf } from "./option-list";
import { MIB } from "./sizes";

/** The deepest nesting of categories. */
export const LIBRARY_MAX_DEPTH = 2;
export const MAX_LIBRARY_AUTHOR_NAME_LENGTH = 200;

export const LIBRARY_BOOK_FORMATS = [
  "pdf",
  "epub",
  "fb2",
  "djvu",
  "mobi",
  "doc",
  "docx",
  "odt",
  "rtf",
  "txt",
] as const;
export type LibraryBookFormat = (typeof LIBRARY_BOOK_FORMATS)[number];
export const LIBRARY_BOOK_MAX_BYTES = 100 * MIB;
export const LIBRARY_BOOK_FILES_PER_ENTRY = 5;

/** A verse's texts in characters, its `acharyas` and `images` in number. */
export const LIBRARY_SHLOKA_LIMITS = {
  verse: 40,
  text: 5000,
  wordByWord: 10_000,
  translation: 5000,
  commentary: 100_000,
  acharyaName: 120,
  acharyas: 20,
  images: 12,
  imageBytes: 8 * MIB,
} as const;

export function libraryBookFormatOf(fileName: string): LibraryBookFormat | null {
  const extension = fileExtensionOf(fileName);
  return isOneOf(LIBRARY_BOOK_FORMATS, extension) ? extension : null;
}

export interface LibraryLineageNode {
  lineage?: string | null;
  parentId?: string | null;
}

/** The lineage an entry inherits from its categories: that of the first category whose line upwards has one. */
export function authorLineageFor(
  categoryIds: readonly string[],
  lookup: (id: string) => LibraryLineageNode | null | undefined,
): LineageId | null {
  for (const categoryId of categoryIds) {
    let id: string | null | undefined = categoryId;
    // Bounded, as a damaged tree could run in a circle.
    for (let steps = LIBRARY_MAX_DEPTH + 2; id && steps > 0; steps--) {
      const node = lookup(id);
      if (isLineageId(node?.lineage)) return node.lineage;
      id = node?.parentId;
    }
  }
  return null;
}

export interface LibraryTitledNode {
  titleRu?: string | null;
  titleEn?: string | null;
}

export function isLibraryShlokaTitle(title: string | null | undefined): boolean {
  return /шлок|shlok|ślok|slok/.test((title ?? "").normalize("NFC").toLowerCase());
}

/** Names a verse's source: its place below the last category of shlokas. `ancestors` run from the top down. */
export function libraryShlokaSourceLabel(
  ancestors: readonly LibraryTitledNode[],
  node: LibraryTitledNode,
): string {
  const titles = ancestors.map(titleOf);
  const shlokas = titles.findLastIndex(isLibraryShlokaTitle);
  const source = shlokas < 0 ? [] : titles.slice(shlokas + 1);
  return [...source, titleOf(node)].filter(Boolean).join(", ");
}

function titleOf(node: LibraryTitledNode): string {
  return node.titleRu?.trim() || node.titleEn?.trim() || "";
}
