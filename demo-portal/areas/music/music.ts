/*
 * Serves a music catalogue, a search with pages, audiobooks and the sound of both. Seeding fills
 * the lists in this closure, and the routes read them from there. Sound takes two steps: a member
 * asks for an address by the id of a track or a chapter, which stores a random key, and the sound
 * route then looks that key up without needing a signed-in member. A new seeding clears the keys
 * along with the lists.
 */
import { randomBytes } from "node:crypto";

import { ROOTS, seedBooks, seedTracks, type StoredBook, type StoredTrack, STYLES } from "./seed";
import { serveSound } from "./sound-file";

import { MUSIC_TRACK_SORTS, type MusicTrackSort } from "@/contracts/catalogue";

import type { Portal } from "../../portal";
import { readNumber, readOneOf, readText } from "../../server/input";
import { PortalError } from "../../server/portal-error";

type Sound = { id: string; seconds: number };

/**
 * Six hours, given to the client in seconds and added to the clock in milliseconds.
 */
const ADDRESS_LIFE_S = 21_600;
/**
 * Titles go upwards by Russian rules; the other two subtract the first from the second, so the
 * newest or most played comes first.
 */
const ORDERS: Record<MusicTrackSort, (one: StoredTrack, other: StoredTrack) => number> = {
  title: (one, other) => one.title.localeCompare(other.title, "ru"),
  fresh: (one, other) => other.addedAt - one.addedAt,
  popular: (one, other) => other.plays - one.plays,
};

export function musicArea(portal: Portal): void {
  const { routes } = portal;
  let tracks: StoredTrack[] = [];
  let books: StoredBook[] = [];
  /** What each address handed out leads to. */
  let addresses = new Map<string, Sound & { until: number }>();
  portal.onSeed(({ kind, tracks: extra }) => {
    tracks = kind === "full" ? seedTracks(extra) : [];
    books = kind === "full" ? seedBooks() : [];
    addresses = new Map();
  });

  const countOf = (fits: (track: StoredTrack) => boolean) => tracks.filter(fits).length;

  routes.member("GET /music/catalog", ({ query }) => {
    const root = query.get("root");
    const inRoot = (track: StoredTrack) => !root || track.root === root;
    // A root counts all its tracks whatever root is chosen, while a style counts those within the
    // chosen root.
    const categories = [
      ...ROOTS.map(([slug, title], position) => ({
        ...{ id: `root-${slug}`, slug, title, kind: "root", position },
        trackCount: countOf((track) => track.root === slug),
      })),
      ...STYLES.map(([slug, title], position) => ({
        ...{ id: `style-${slug}`, slug, title, kind: "style", position },
        trackCount: countOf((track) => track.style === slug && inRoot(track)),
      })),
    ];
    return { categories: tracks.length > 0 ? categories : [], totalTracks: countOf(inRoot) };
  });

  routes.member("GET /music/tracks", ({ query }) => {
    // An empty search fits every track. The line break between title and artist below keeps a
    // phrase from matching across the two.
    const words = (query.get("q") ?? "").trim().toLowerCase();
    const [root, style] = [query.get("root"), query.get("category")];
    const sort = readOneOf(query.get("sort") ?? "title", "sort", MUSIC_TRACK_SORTS);
    // The cursor is a plain offset, and anything unreadable or negative starts from the top. A
    // limit of 100 becomes 60, -5 becomes 1, and 0 falls back to 30.
    const from = Math.max(0, Number(query.get("cursor")) || 0);
    const limit = Math.min(60, Math.max(1, Number(query.get("limit")) || 30));
    // filter makes a new array, so sorting it leaves the stored order alone.
    const found = tracks
      .filter(
        (track) =>
          `${track.title}\n${track.artist ?? ""}`.toLowerCase().includes(words) &&
          (!root || track.root === root) &&
          (!style || track.style === style),
      )
      .sort(ORDERS[sort]);
    // With 65 found and a limit of 30, the page from 30 gives the cursor "60", as 65 is more than
    // 60; the page from 60 gives null.
    return {
      items: found.slice(from, from + limit).map(({ id, title, artist, album, durationSeconds }) => ({
        id,
        title,
        artist: artist === null ? null : { name: artist },
        album: album === null ? null : { title: album },
        coverUrl: null,
        durationSeconds,
      })),
      nextCursor: found.length > from + limit ? String(from + limit) : null,
    };
  });

  routes.member("GET /music/audiobooks", () => ({ books: books.map(bookRecord) }));

  routes.member("GET /music/audiobooks/{slug}", (exchange) => {
    const book = books.find(({ slug }) => slug === exchange.param("slug"));
    if (!book) throw new PortalError(404, "Такой книги нет");
    return {
      book: { ...bookRecord(book), description: book.description },
      chapters: book.chapters.map((chapter) => ({ ...chapter, artist: null, album: null, coverUrl: null })),
    };
  });

  // Tracks are tried first, then the chapters of all the books. A withdrawn track falls through to
  // the chapters and ends in the 404 unless a chapter has its id. A track with a length of 0 gets
  // 30 seconds.
  const findSound = (id: string): Sound => {
    const track = tracks.find((candidate) => candidate.id === id);
    if (track && !track.withdrawn) return { id, seconds: track.durationSeconds || 30 };
    const chapter = books.flatMap(({ chapters }) => chapters).find((candidate) => candidate.id === id);
    if (!chapter) throw new PortalError(404, "Запись сняли с публикации");
    return { id, seconds: chapter.durationSeconds };
  };

  routes.member("GET /music/tracks/{id}/stream-url", (exchange) => {
    const key = randomBytes(12).toString("hex");
    // Throws for an unknown id before anything is stored, so a refused request leaves no key.
    const sound = findSound(exchange.param("id"));
    addresses.set(key, { ...sound, until: Date.now() + ADDRESS_LIFE_S * 1000 });
    return { url: `${exchange.origin}/music/sound/${key}.wav`, expiresInSeconds: ADDRESS_LIFE_S };
  });

  // The key in the path stands in for signing in. An unknown key and an expired one get the same
  // 403.
  routes.guest("GET /music/sound/{file}", (exchange) => {
    const sound = addresses.get(exchange.param("file").replace(/\.wav$/, ""));
    if (!sound || sound.until < Date.now()) throw new PortalError(403, "Этот адрес больше не действует");
    return serveSound(exchange, sound.id, sound.seconds);
  });

  // Checks the report and keeps nothing of it. findSound is called for its refusal alone, so
  // playing on after a track is withdrawn is answered with 404.
  routes.member("POST /music/playback/heartbeat", (exchange) => {
    const { trackId, positionSeconds, listenedSeconds } = exchange.json();
    findSound(readText(trackId, "trackId", 200));
    readNumber(positionSeconds, "positionSeconds", 0, 1_000_000);
    readNumber(listenedSeconds, "listenedSeconds", 1, 1_000_000);
  });

  routes.member("POST /music/playback/stop", () => undefined);
}

/**
 * Shared by the list and the single book; the description is added by the latter alone.
 */
function bookRecord({ id, slug, title, author, reader, chapters }: StoredBook) {
  return {
    id,
    slug,
    title,
    author,
    reader: reader === null ? null : { name: reader },
    coverUrl: null,
    chapterCount: chapters.length,
  };
}
