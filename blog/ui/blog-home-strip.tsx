/*
 * Shows fresh blog posts as a horizontal strip with a head above and a link to the whole feed
 * below. The data comes from `useBlogHome`: a failure removes the strip altogether, an answer not
 * yet there gives blank tiles, and an answer gives either the posts or an invitation to write one.
 * The blank tiles share their sizes with the real ones, so that the swap doesn't push the content
 * underneath.
 */
import { ScrollView, StyleSheet, Text, View } from "react-native";

import type { BlogHomeAnswer } from "../blog-api";
import { blogRestLabel } from "../blog-lines";
import { openBlogComposer, openBlogFeed } from "../blog-navigation";
import { useBlogHome } from "../use-blog-home";
import { BlogTile } from "./blog-tile";
import { HeadButton } from "./head-button";
import { STRIP_GAP, TILE_HEIGHT, TILE_WIDTH } from "./strip-size";

import { homeSectionsStore } from "@/chat/home-sections";
import { LinkRow } from "@/shell/ui/link-row";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** Fresh posts as a section of the chats tab. Without them it leaves its room to the conversations. */
export function BlogHomeStrip() {
  const { home, failed } = useBlogHome();
  // This comes before the look at `home`, which may still hold posts from an earlier load: after a
  // failed reload the strip is hidden all the same, until a later load succeeds.
  if (failed) return null;
  return (
    <View style={styles.strip}>
      <Head />
      {home ? <Posts {...home} /> : <Placeholder />}
    </View>
  );
}

function Head() {
  const { colors } = useTheme();
  return (
    <View style={styles.head}>
      <Text role="heading" numberOfLines={1} style={[styles.title, { color: colors.text0 }]}>
        Блог-лента
      </Text>
      <View style={styles.buttons}>
        <HeadButton label="Написать" hint="Открывает форму нового поста" onPress={openBlogComposer} />
        <HeadButton
          label="Скрыть"
          hint="Убирает ленту из «Чатов». Вернуть её можно в «Настройках» во вкладке «Сервисы» или на экране ленты"
          onPress={() => void homeSectionsStore.set("blog", false)}
        />
      </View>
    </View>
  );
}

/**
 * Takes the answer's fields as props. The link to the feed stands in both cases, so the feed can
 * still be reached when there are no fresh posts.
 */
function Posts({ posts, total }: BlogHomeAnswer) {
  const { colors } = useTheme();
  // Built from the total and the number of posts in the strip. One string serves as the visible
  // text and the spoken label, so the two can't differ.
  const restLabel = blogRestLabel(total, posts.length);
  return (
    <>
      {posts.length === 0 ? (
        <LinkRow
          label="Свежих постов сейчас нет. Напишите свой — его увидят все."
          onPress={openBlogComposer}
        />
      ) : (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          style={styles.edgeToEdge}
          contentContainerStyle={styles.tiles}
        >
          {posts.map((post) => (
            <BlogTile key={post.id} post={post} />
          ))}
        </ScrollView>
      )}
      <Touchable role="link" aria-label={restLabel} onPress={openBlogFeed} style={styles.rest}>
        <Text style={[styles.restText, { color: colors.text1 }]}>{restLabel}</Text>
        <Text style={[styles.chevron, { color: colors.text1 }]}>›</Text>
      </Touchable>
    </>
  );
}

function Placeholder() {
  const { colors } = useTheme();
  return (
    <View accessible role="progressbar" aria-label="Загружаем ленту" style={styles.placeholder}>
      {[0, 1, 2].map((index) => (
        <View key={index} style={[styles.blank, { backgroundColor: colors.bg2 }]} />
      ))}
    </View>
  );
}

/**
 * Shared by the scrolled tiles and the blank ones. The first real tile starts at -16 + 16 = 0 from
 * the strip's edge, and the placeholder starts there too with no left padding.
 */
const tiles = { flexDirection: "row", gap: 12 } as const;

const styles = StyleSheet.create({
  strip: { gap: STRIP_GAP },
  head: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 8 },
  buttons: { flexDirection: "row", gap: 8 },
  title: { flexGrow: 1, fontFamily: fonts.displayMedium, fontSize: 16, lineHeight: 22 },
  // So that the tiles leave the screen and not a box within it.
  edgeToEdge: { marginHorizontal: -16 },
  tiles: { ...tiles, paddingHorizontal: 16 },
  rest: { flexDirection: "row", alignItems: "center", gap: 12, minHeight: hitTarget },
  restText: { flex: 1, fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
  chevron: { fontFamily: fonts.body, fontSize: 22, lineHeight: 26 },
  // With the room of the line that follows.
  placeholder: { ...tiles, marginRight: -16, paddingBottom: STRIP_GAP + hitTarget, overflow: "hidden" },
  blank: { width: TILE_WIDTH, height: TILE_HEIGHT, borderRadius: radius.md },
});
