/*
 * Draws the loading state of the feed: two blank cards, with a square photo, a title and a line of
 * text in the places where a post would have them. The outer view is one accessible progress bar,
 * so a screen reader hears a single label.
 */
import { StyleSheet, View } from "react-native";

import { Card } from "@/shell/ui/card";
import { useTheme } from "@/shell/ui/use-theme";

/** In place of posts that are on their way. */
export function BlogFeedSkeleton() {
  const { colors } = useTheme();
  // The theme is known at render time, so the blocks' colour is kept apart from the static sizes
  // below.
  const fill = { backgroundColor: colors.bg2 };
  return (
    <View accessible role="progressbar" aria-label="Загружаем ленту" style={styles.frame}>
      {[0, 1].map((index) => (
        <Card key={index} style={styles.card}>
          <View style={[styles.photo, fill]} />
          <View style={[styles.title, fill]} />
          <View style={[styles.line, fill]} />
        </Card>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, gap: 12, paddingHorizontal: 16, paddingTop: 12, overflow: "hidden" },
  card: { gap: 12 },
  photo: { width: "100%", aspectRatio: 1, borderRadius: 12 },
  title: { width: "70%", height: 14, borderRadius: 6 },
  line: { width: "45%", height: 12, borderRadius: 6 },
});
