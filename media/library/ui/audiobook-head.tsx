/*
 * Draws the top of an audiobook's screen: the cover beside the title, byline and chapter count,
 * with the description below them. Apart from the theme's colours, all it shows comes from its
 * props. An empty byline or description is left out altogether, so that no blank line takes up a
 * gap.
 */
import { StyleSheet, Text, View } from "react-native";

import type { MediaAudiobookPage } from "../../media-api";
import { MediaCover } from "../../ui/media-cover";
import { bookByline, chaptersText } from "../track-texts";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/**
 * Size of the cover and also the least height of the texts beside it, which centres a short title
 * against the cover. With paddings and gap of 16, the texts stay beside the cover from a frame
 * width of 16 + 120 + 16 + 160 + 16 = 328.
 */
const COVER_SIZE = 120;
/** Less room than this beside the cover, and the texts go below it. */
const TEXT_MIN_WIDTH = 160;

type Props = { book: MediaAudiobookPage["book"]; chapterCount: number };

export function AudiobookHead({ book, chapterCount }: Props) {
  const { colors } = useTheme();
  const byline = bookByline(book);
  return (
    <View style={styles.frame}>
      <View style={styles.top}>
        <MediaCover uri={book.coverUrl} size={COVER_SIZE} />
        <View style={styles.texts}>
          <Text selectable role="heading" style={[styles.title, { color: colors.text0 }]}>
            {book.title}
          </Text>
          {byline ? <Text style={[styles.text, { color: colors.text1 }]}>{byline}</Text> : null}
          <Text style={[styles.text, { color: colors.text1 }]}>{chaptersText(chapterCount)}</Text>
        </View>
      </View>
      {book.description ? (
        <Text selectable style={[styles.text, { color: colors.text0 }]}>
          {book.description}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { gap: 16, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 12 },
  top: { flexDirection: "row", flexWrap: "wrap", gap: 16 },
  texts: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: TEXT_MIN_WIDTH,
    minHeight: COVER_SIZE,
    justifyContent: "center",
    gap: 6,
  },
  title: { fontFamily: fonts.bodyBold, fontSize: 18, lineHeight: 24 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
