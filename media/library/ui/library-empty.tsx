/*
 * Picks what stands in for the library's rows: an error with a retry, a skeleton, or a sentence
 * saying that there is nothing. It looks at the books or at the tracks, by the chosen section, and
 * tests the error first, then a list not loaded yet.
 */
import { StyleSheet, View } from "react-native";

import type { MediaLibrary } from "../use-media-library";

import { Button } from "@/shell/ui/button";
import { CentredText } from "@/shell/ui/centred-text";
import { LoadFailure } from "@/shell/ui/load-failure";
import { MediaListSkeleton } from "@/shell/ui/skeletons";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Where the library has no row to show: it loads, it failed, or there is nothing. */
export function LibraryEmpty({ library }: { library: MediaLibrary }) {
  const { showsBooks, books, tracks, style, query } = library;
  const { items, error, loading } = showsBooks ? books : tracks;
  // A query of blanks counts as no search, so the text never quotes an empty name.
  const searched = query.trim();
  // With an empty list and an error, books show the failure, while tracks go on to the empty text:
  // for them an error counts here only as long as there is no list.
  if (error !== null && (items === null || showsBooks)) {
    return <LoadFailure message={error} retrying={loading} onRetry={library.retry} />;
  }
  if (items === null) return <MediaListSkeleton label={showsBooks ? "Загружаем аудиокниги" : undefined} />;
  if (showsBooks) {
    return (
      <MediaEmptyText>{searched ? `Книги «${searched}» не нашлось.` : "Аудиокниг пока нет."}</MediaEmptyText>
    );
  }
  // The reset is offered only when a search or a style narrows the list.
  return (
    <View>
      <MediaEmptyText>
        {searched ? `По запросу «${searched}» ничего не нашлось.` : "В этом разделе пока нет записей."}
      </MediaEmptyText>
      {searched || style !== null ? (
        <Button label="Сбросить поиск и стиль" onPress={library.resetSearchAndStyle} style={styles.button} />
      ) : null}
    </View>
  );
}

export function MediaEmptyText({ children }: { children: string }) {
  const { colors } = useTheme();
  return <CentredText style={[styles.text, { color: colors.text1 }]}>{children}</CentredText>;
}

const styles = StyleSheet.create({
  text: {
    paddingHorizontal: 32,
    paddingVertical: 24,
    fontFamily: fonts.body,
    fontSize: 15,
    lineHeight: 22,
  },
  button: { alignSelf: "center", paddingHorizontal: 20 },
});
