/*
 * Draws a blog author's avatar and name with a line made from `total` by `blogAuthorCount`. The
 * data comes in through props, and the colors come from the theme.
 */
import { StyleSheet, Text, View } from "react-native";

import type { BlogAuthor } from "../blog-api";
import { blogAuthorCount } from "../blog-lines";

import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export function BlogAuthorHead({ author, total }: { author: BlogAuthor; total: number }) {
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <ChatAvatar id={author.id} name={author.name} uri={author.avatarUrl} size={56} />
      <View style={styles.lines}>
        <Text role="heading" style={[styles.name, { color: colors.text0 }]}>
          {author.name}
        </Text>
        <Text style={[styles.count, { color: colors.text1 }]}>{blogAuthorCount(total)}</Text>
      </View>
    </View>
  );
}

/**
 * `flex: 1` on `lines` gives the name the width that the avatar leaves, so a long one wraps there
 * instead of running past the edge.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  lines: { flex: 1, gap: 2 },
  name: { fontFamily: fonts.displayBold, fontSize: 18, lineHeight: 24 },
  count: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
