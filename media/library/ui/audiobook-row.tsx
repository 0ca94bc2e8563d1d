/*
 * Turns an audiobook into a list row by filling in the shared row's texts and cover, and hands the
 * whole book back on a press.
 */
import type { MediaAudiobook } from "../../media-api";
import { bookByline, bookLabel, chaptersText } from "../track-texts";
import { MediaRow } from "./media-row";

type Props = { book: MediaAudiobook; onPress: (book: MediaAudiobook) => void };

export function MediaAudiobookRow({ book, onPress }: Props) {
  // Without a byline the row gets the chapter line alone, not an empty line above it.
  const byline = bookByline(book);
  const chapters = chaptersText(book.chapterCount);
  return (
    <MediaRow
      label={bookLabel(book)}
      hint="Открывает главы книги"
      coverUrl={book.coverUrl}
      coverSize={56}
      title={book.title}
      lines={byline ? [byline, chapters] : [chapters]}
      onPress={() => onPress(book)}
    />
  );
}
