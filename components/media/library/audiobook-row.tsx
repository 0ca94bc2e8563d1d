import { MediaRow } from "./media-row";

import type { MediaAudiobook } from "@/media/media-api";
import { bookByline, bookLabel, chaptersText } from "@/media/track-texts";

type Props = { book: MediaAudiobook; onPress: (book: MediaAudiobook) => void };

export function MediaAudiobookRow({ book, onPress }: Props) {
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
