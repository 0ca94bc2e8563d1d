/*
 * Draws one post of the home strip as a link to that post. `blogHomeTile` reduces the post to what
 * a tile needs, and the same result feeds both the picture and the spoken label. A cover fills the
 * square frame; without one, the post's words stand there instead, cut at five lines. The title
 * below is left out when there is none, and the minimum height keeps such a tile as tall as its
 * neighbours.
 */
import { StyleSheet, Text, View } from "react-native";

import type { BlogPost } from "../blog-api";
import { blogHomeTile, blogHomeTileLabel } from "../blog-media";
import { openBlogPost } from "../blog-navigation";
import { TILE_HEIGHT, TILE_WIDTH } from "./strip-size";
import { VideoMark } from "./video-mark";

import { CachedImage } from "@/platform/image";
import { fonts, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** A post of the strip: its picture or its first words, and its title. */
export function BlogTile({ post }: { post: BlogPost }) {
  const { colors } = useTheme();
  const tile = blogHomeTile(post);
  const { id, title, coverUrl, frameText, isVideo } = tile;
  return (
    <Touchable
      role="link"
      aria-label={blogHomeTileLabel(tile, post.author.name)}
      onPress={() => openBlogPost(id)}
      style={[styles.tile, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}
    >
      <View style={[styles.frame, { backgroundColor: colors.bg2 }]}>
        {coverUrl ? (
          <CachedImage uri={coverUrl} contentFit="cover" transition={150} style={StyleSheet.absoluteFill} />
        ) : (
          <Text numberOfLines={5} style={[styles.words, { color: colors.text0 }]}>
            {frameText}
          </Text>
        )}
        {isVideo && <VideoMark />}
      </View>
      {title ? (
        <Text numberOfLines={2} style={[styles.title, { color: colors.text0 }]}>
          {title}
        </Text>
      ) : null}
    </Touchable>
  );
}

/**
 * The sums have to fit `TILE_HEIGHT`: 136 less two borders leaves a 134 square, and a title of two
 * lines takes 8 + 36 + 8 = 52. With the borders that makes 188, within the 192 reserved.
 */
const styles = StyleSheet.create({
  tile: {
    width: TILE_WIDTH,
    minHeight: TILE_HEIGHT,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  frame: { aspectRatio: 1, justifyContent: "center" },
  words: { paddingHorizontal: 10, fontFamily: fonts.bodyMedium, fontSize: 14, lineHeight: 20 },
  // A browser would show the next line in a padding.
  title: {
    marginHorizontal: 10,
    marginVertical: 8,
    fontFamily: fonts.bodySemiBold,
    fontSize: 13,
    lineHeight: 18,
  },
});
