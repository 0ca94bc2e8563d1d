/*
 * Loads one audiobook by its slug and gives its screen the book, the chapters, an error text and a
 * way to load again. A single request brings everything, so the paged list holds one page and the
 * book travels inside it.
 */
import { createMediaApi, describeMusicError, type MediaAudiobookPage, type MediaTrack } from "../media-api";

import { logErrorDetails } from "@/shell/api/error-text";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import type { ListPage } from "@/shell/lists/paged-list";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { useSession } from "@/shell/session/session-context";

const SCREEN = "app/music/audiobooks/[slug]";
const MISSING = "Книга не найдена — возможно, её сняли с публикации.";

type Page = ListPage<MediaTrack, never> & { book: MediaAudiobookPage["book"] | null };

export function useAudiobook(slug: string) {
  const { api } = useSession();
  const { items, firstPage, error, loading, load } = usePagedList<MediaTrack, never, Page>({
    fetchPage: async () => {
      const page = await createMediaApi(api).audiobook(slug);
      // A book that the portal does not have still counts as a loaded page, with book null. That
      // is how the return below tells MISSING from a failed request, whose error text comes from
      // the list.
      return { items: page?.chapters ?? [], next: null, book: page?.book ?? null };
    },
    keyOf: ({ id }) => id,
    describeError(failure) {
      logErrorDetails(SCREEN, failure);
      return describeMusicError(failure, "Не удалось загрузить книгу.");
    },
  });
  useReloadWhenOnline(error !== null, load);
  const book = firstPage?.book ?? null;
  return { book, chapters: items ?? [], error: firstPage && !book ? MISSING : error, loading, load };
}
