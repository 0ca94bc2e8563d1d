import type { MediaAudiobook, MediaTrack } from "../media-api";
import { formatClock, type playbackOf, spokenClock } from "../player-state";

import { withPlural } from "@/shell/text/plural";

export type Playback = ReturnType<typeof playbackOf>;
type Track = Pick<MediaTrack, "title" | "artist" | "durationSeconds">;
type Book = Pick<MediaAudiobook, "title" | "author" | "reader" | "chapterCount">;

/** `place` is that of a chapter in its book. */
export function trackTitle({ title }: Track, place?: number): string {
  return place === undefined ? title : `${place}. ${title}`;
}

export function trackDetails({ artist, durationSeconds }: Track): string {
  return given([artist, durationSeconds > 0 && formatClock(durationSeconds)]).join(" · ");
}

export function trackLabel(track: Track, playback: Playback, place?: number): string {
  const { artist, durationSeconds } = track;
  const badge = playbackBadge(playback);
  return given([
    trackTitle(track, place),
    artist,
    durationSeconds > 0 && spokenClock(durationSeconds),
    badge && `Сейчас: ${badge.toLowerCase()}`,
  ]).join(", ");
}

export function playbackBadge(playback: Playback): string | null {
  if (playback === "none") return null;
  return playback === "playing" ? "Играет" : "Пауза";
}

export function bookByline({ author, reader }: Pick<Book, "author" | "reader">): string {
  return given([author, reader && `читает ${reader}`]).join(" · ");
}

export function chaptersText(count: number): string {
  return withPlural(count, "глава", "главы", "глав");
}

export function bookLabel(book: Book): string {
  return given([book.title, bookByline(book) || null, chaptersText(book.chapterCount)]).join(", ");
}

function given(parts: readonly (string | false | null)[]): string[] {
  return parts.filter((part) => part !== null && part !== false);
}
