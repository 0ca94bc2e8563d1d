/*
 * Talks to the portal's music endpoints and turns the answers into typed data. Small schemas for
 * texts, numbers and covers build up those for tracks, categories and books, and these in turn the
 * replies of whole requests. The client's methods send the requests, and some filter or complete
 * what was read. An unusable answer becomes an empty list or null, except for a stream address,
 * where the call rejects. Failed requests are not caught here; describeMusicError puts them into
 * words for the caller.
 */
import * as v from "valibot";

import { mediaTracksPath, type MediaFilter } from "./library/track-query";

import { ApiError, type ApiClient } from "@/shell/api/api-client";
import { isNetworkError } from "@/shell/api/error-text";
import { orNull, read, rows } from "@/shell/api/schema";
import { pathSegment } from "@/shell/path-segment";

/**
 * What the portal tells of its music. An entry without a name or an id is left out; whatever else is missing or
 * makes no sense counts as not given.
 */

const words = v.pipe(v.string(), v.trim(), v.nonEmpty());
const wordsOrNull = orNull(words);
/**
 * Gives 0 for whatever is not a finite number from 0 up, and rounds the rest down: 12.7 becomes
 * 12, while -3 and "12" become 0. A reader cannot tell a missing value from a true zero.
 */
const whole = v.fallback(v.pipe(v.number(), v.finite(), v.minValue(0), v.transform(Math.floor)), 0);
/**
 * Reduces an object with a name to the name itself. Null when either is unusable, so that the
 * entry around it survives.
 */
const named = orNull(
  v.pipe(
    v.object({ name: words }),
    v.transform(({ name }) => name),
  ),
);
const titled = orNull(
  v.pipe(
    v.object({ title: words }),
    v.transform(({ title }) => title),
  ),
);
/** Covers over an open line are not shown. */
const cover = orNull(v.pipe(v.string(), v.trim(), v.regex(/^https:\/\/\S+$/i)));

/**
 * Only id and title lack a fallback, so only they can cost a track its place in the list.
 */
const trackSchema = v.object({
  id: words,
  title: words,
  artist: named,
  album: titled,
  coverUrl: cover,
  /** 0 when unknown. */
  durationSeconds: whole,
});

/**
 * An unknown kind counts as a style. An unusable position counts as 0, which puts the entry after
 * those with negative positions.
 */
const categorySchema = v.object({
  id: words,
  slug: words,
  title: words,
  /** A section of the library, or a style. */
  kind: v.fallback(v.picklist(["root", "style"]), "style"),
  position: v.fallback(v.pipe(v.number(), v.finite()), 0),
  trackCount: whole,
});

/**
 * The author is plain text here but the reader an object with a name, so the two are read by
 * different schemas.
 */
const audiobookSchema = v.object({
  id: words,
  slug: words,
  title: words,
  author: wordsOrNull,
  reader: named,
  coverUrl: cover,
  chapterCount: whole,
});

export type MediaTrack = v.InferOutput<typeof trackSchema>;
export type MediaCategory = v.InferOutput<typeof categorySchema>;
export type MediaAudiobook = v.InferOutput<typeof audiobookSchema>;
export type MediaCatalog = { categories: MediaCategory[]; totalTracks: number };
export type MediaAudiobookPage = {
  book: MediaAudiobook & { description: string | null };
  chapters: readonly MediaTrack[];
};
export type MediaTrackPage = { items: MediaTrack[]; nextCursor: string | null };
/** 0 seconds: the address may be used once. */
export type MediaStreamUrl = { url: string; expiresInSeconds: number };
export type Listening = { trackId: string; positionSeconds: number; listenedSeconds: number };

/**
 * Repeats are removed within one answer only; a track that two pages share is still in both.
 */
const tracks = v.fallback(v.pipe(rows(trackSchema), v.transform(withoutRepeats)), []);

/**
 * The inner fallback saves totalTracks when the categories are unusable; the outer one serves an
 * answer that is no object.
 */
const catalogSchema = v.fallback(
  v.object({
    categories: v.fallback(v.pipe(rows(categorySchema), v.transform(inOrder)), []),
    totalTracks: whole,
  }),
  { categories: [], totalTracks: 0 },
);

const trackPageSchema = v.fallback(v.object({ items: tracks, nextCursor: wordsOrNull }), {
  items: [],
  nextCursor: null,
});

const audiobooksSchema = v.fallback(v.object({ books: v.fallback(rows(audiobookSchema), []) }), {
  books: [],
});

/**
 * An unusable book makes the whole page null, whereas unusable chapters only leave an empty list.
 */
const audiobookPageSchema = orNull(
  v.object({
    book: v.object({ ...audiobookSchema.entries, description: wordsOrNull }),
    chapters: tracks,
  }),
);

const streamUrlSchema = v.object({
  url: v.pipe(v.string(), v.trim(), v.regex(/^https?:\/\//i)),
  expiresInSeconds: whole,
});

export type MediaApi = {
  catalog(root?: string | null): Promise<MediaCatalog>;
  tracks(filter: MediaFilter, cursor: string | null): Promise<MediaTrackPage>;
  audiobooks(): Promise<MediaAudiobook[]>;
  /** Null when the portal has no such book. */
  audiobook(slug: string): Promise<MediaAudiobookPage | null>;
  streamUrl(trackId: string): Promise<MediaStreamUrl>;
  heartbeat(listening: Listening): Promise<void>;
  stopListening(): Promise<void>;
};

export function createMediaApi(api: ApiClient): MediaApi {
  return {
    catalog(root) {
      // Null, undefined and an empty text all ask for the catalogue without a root.
      const query = root ? `?root=${encodeURIComponent(root)}` : "";
      return api.request(`/music/catalog${query}`, { reply: catalogSchema });
    },
    tracks: (filter, cursor) => api.request(mediaTracksPath(filter, cursor), { reply: trackPageSchema }),
    async audiobooks() {
      const { books } = await api.request("/music/audiobooks", { reply: audiobooksSchema });
      // A count that could not be read is 0 as well, so such a book is not listed either, though
      // it still opens by its slug.
      return books.filter(({ chapterCount }) => chapterCount > 0);
    },
    async audiobook(slug) {
      // pathSegment throws for a slug such as "..". As the method is async, the caller gets a
      // rejected promise and no request is sent.
      const page = await api.request(`/music/audiobooks/${pathSegment(slug)}`, {
        reply: audiobookPageSchema,
      });
      return page && { ...page, chapters: page.chapters.map((chapter) => ofBook(chapter, page.book)) };
    },
    async streamUrl(trackId) {
      // Read here and not through `reply`, so that an unusable address ends in an error of its own
      // and not in an empty value.
      const stream = read(
        streamUrlSchema,
        await api.request(`/music/tracks/${pathSegment(trackId)}/stream-url`),
      );
      if (!stream) throw new Error("stream_url_missing");
      return stream;
    },
    async heartbeat(listening) {
      await api.request("/music/playback/heartbeat", {
        method: "POST",
        body: { ...listening, isPrivateSession: false },
      });
    },
    async stopListening() {
      await api.request("/music/playback/stop", { method: "POST" });
    },
  };
}

function withoutRepeats(listed: MediaTrack[]): MediaTrack[] {
  const ids = listed.map(({ id }) => id);
  // Keeps the first entry of each id: for t1, t1, t2 indexOf gives 0, 0, 2, so the one at index 1
  // goes. Each lookup scans from the start, so the cost grows with the square of the length.
  return listed.filter(({ id }, index) => ids.indexOf(id) === index);
}

function inOrder(categories: MediaCategory[]): MediaCategory[] {
  // Sorts a copy, since sort works in place. Titles decide only where the positions are equal, as
  // their difference of 0 lets || go on to the comparison.
  return [...categories].sort(
    (one, other) => one.position - other.position || one.title.localeCompare(other.title, "ru"),
  );
}

function ofBook(chapter: MediaTrack, { title, coverUrl }: MediaAudiobook): MediaTrack {
  // The chapter's own values win. Unusable ones are already null after parsing, so a refused cover
  // gives way to the book's, which may itself be null.
  return { ...chapter, album: chapter.album ?? title, coverUrl: chapter.coverUrl ?? coverUrl };
}

/** What went wrong with the music, in words; `fallback` for what has none of its own. */
export function describeMusicError(error: unknown, fallback: string): string {
  // Without a status only the kind of the error or its message can tell: "Request TIMEOUT" counts
  // as offline, "stream_url_missing" gets the fallback.
  if (!(error instanceof ApiError)) {
    const isOffline =
      isNetworkError(error) || (error instanceof Error && /network|fetch|timeout/i.test(error.message));
    return isOffline ? "Нет связи с сервером. Проверьте интернет и повторите." : fallback;
  }
  const { status } = error;
  if (status === 404) return "Запись недоступна — возможно, её сняли с публикации.";
  // Has to come before the check for 500 and above, which would otherwise take 503 too. Statuses
  // without words of their own, such as 401, end in the fallback.
  if (status === 503) return "Хранилище записей сейчас недоступно. Попробуйте чуть позже.";
  if (status === 429) return "Слишком много запросов. Подождите минуту и повторите.";
  return status >= 500 ? "Сервер Медиатеки не отвечает. Попробуйте чуть позже." : fallback;
}
