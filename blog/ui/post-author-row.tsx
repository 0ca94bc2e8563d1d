/*
 * Shows a post's author with avatar, name and date, as one link to the author's blog. The whole
 * row is a single target with a single label, and `BlogPostCard` places it on top of the full
 * variant.
 */
import { StyleSheet, Text, View } from "react-native";

import type { BlogPost } from "../blog-api";
import { blogDateLine } from "../blog-lines";

import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { post: BlogPost; now: Date; onOpenAuthor?: (authorId: string) => void };

export function PostAuthorRow({ post, now, onOpenAuthor }: Props) {
  const { colors } = useTheme();
  // This is the author of the post itself. On a repost that means whoever reposted it, while the
  // card's content comes from the source.
  const { id, name, avatarUrl } = post.author;
  // Without `onOpenAuthor` the row stays visible but disabled, and the optional call does nothing.
  return (
    <Touchable
      role="link"
      aria-label={`${name}. Открыть блог автора`}
      disabled={!onOpenAuthor}
      onPress={() => onOpenAuthor?.(id)}
      style={styles.row}
    >
      <ChatAvatar id={id} name={name} uri={avatarUrl} size={40} />
      <View style={styles.lines}>
        <Text numberOfLines={1} style={[styles.name, { color: colors.text0 }]}>
          {name}
        </Text>
        <Text style={[styles.date, { color: colors.text1 }]}>{blogDateLine(post, now)}</Text>
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: hitTarget, flexDirection: "row", alignItems: "center", gap: 12 },
  lines: { flex: 1 },
  name: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 20 },
  date: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
