/*
 * Chooses what stands under the last post: an error with a retry, a spinner while more pages
 * exist, a closing line, or nothing.
 */
import { ActivityIndicator, StyleSheet } from "react-native";

import type { BlogPages } from "../use-blog-pages";

import { CentredText } from "@/shell/ui/centred-text";
import { LoadError } from "@/shell/ui/load-error";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** The list asks for more by itself; after a failure only the member does. */
export function BlogListFooter({ pages }: { pages: BlogPages }) {
  const { colors } = useTheme();
  // Checked before `hasMore`, or a failed page would show an endless spinner in place of the retry
  // button.
  if (pages.moreError !== null) {
    return <LoadError message={pages.moreError} retrying={pages.loading} onRetry={pages.retryMore} />;
  }
  if (pages.hasMore) {
    return (
      <ActivityIndicator
        accessibilityLabel="Загружаем ещё посты"
        color={colors.magenta}
        style={styles.spinner}
      />
    );
  }
  // An empty list already shows its own text in `BlogList`, and "Это все посты." under it would
  // make no sense.
  if (pages.posts?.length === 0) return null;
  return <CentredText style={[styles.end, { color: colors.text1 }]}>Это все посты.</CentredText>;
}

const styles = StyleSheet.create({
  spinner: { height: hitTarget },
  end: { paddingVertical: 12, fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
