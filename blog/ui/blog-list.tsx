import { LegendList } from "@legendapp/list/react-native";
import { useState, type ReactNode } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import type { BlogPost } from "../blog-api";
import { shownContent } from "../blog-lines";
import { openBlogPost } from "../blog-navigation";
import type { PostCardStates } from "../post-card-states";
import type { BlogPages } from "../use-blog-pages";
import { useBlogPostActions } from "../use-blog-post-actions";
import { BlogFeedSkeleton } from "./blog-feed-skeleton";
import { BlogListFooter } from "./blog-list-footer";
import { BlogPostCard } from "./blog-post-card";

import { PullToRefresh } from "@/platform/pull-to-refresh";
import { Card } from "@/shell/ui/card";
import { CentredText } from "@/shell/ui/centred-text";
import { ReloadError } from "@/shell/ui/load-error";
import { LoadFailure } from "@/shell/ui/load-failure";
import { RoomForCall } from "@/shell/ui/room-for-call";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  pages: BlogPages;
  /** Above the posts, once they have loaded. */
  head: ReactNode;
  emptyText: string;
};

/** The posts of everybody or of one author, each of which can be copied, reposted and deleted in place. */
export function BlogList({ pages, head, emptyText }: Props) {
  const { colors } = useTheme();
  const { height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  const { dialog, cards, repost, copy, askDelete } = useBlogPostActions();
  const [now] = useState(() => new Date());
  const { posts, error, loading, load } = pages;

  if (posts === null) {
    return error === null ? (
      <BlogFeedSkeleton />
    ) : (
      <LoadFailure message={error} retrying={loading} onRetry={load} />
    );
  }
  return (
    <>
      <LegendList
        style={styles.list}
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
        data={posts}
        keyExtractor={({ id }) => id}
        renderItem={({ item: post }) => (
          <View style={styles.row}>
            <RowBoundary of={post}>
              <BlogPostCard
                post={post}
                now={now}
                variant="feed"
                cards={cards}
                onOpenPost={openBlogPost}
                onRepost={repost}
                onCopy={copy}
                onDelete={askDelete}
              />
            </RowBoundary>
          </View>
        )}
        // A new repost goes on top, and would move the card away on which it was made.
        maintainVisibleContentPosition={{
          data: true,
          shouldRestorePosition: ({ pinned }, _index, shown) => !pinned && isRepostNewest(shown, cards),
        }}
        // What a card remembers stands in `cards`, so that one that has left the screen can show another post.
        recycleItems
        estimatedItemSize={420}
        drawDistance={height}
        onEndReached={pages.loadMore}
        onEndReachedThreshold={0.6}
        refreshControl={
          <PullToRefresh refreshing={pages.refreshing} onRefresh={pages.refresh} color={colors.magenta} />
        }
        ListHeaderComponent={
          <View style={styles.head}>
            <RoomForCall />
            {head}
            {error === null ? null : <ReloadError message={error} retrying={loading} onRetry={load} />}
          </View>
        }
        ListEmptyComponent={
          <Card style={styles.empty}>
            <CentredText style={[styles.emptyText, { color: colors.text1 }]}>{emptyText}</CentredText>
          </Card>
        }
        ListFooterComponent={
          <View style={styles.footer}>
            <BlogListFooter pages={pages} />
          </View>
        }
      />
      {dialog}
    </>
  );
}

/** Whether the newest post is a repost that the member has made on a card below it. */
function isRepostNewest(posts: readonly BlogPost[], cards: PostCardStates): boolean {
  const source = posts.find(({ pinned }) => !pinned)?.repostOf;
  return posts.some((post) => {
    if (post.pinned || !source || shownContent(post).id !== source.id) return false;
    const { running, finished } = cards.of(post.id).get();
    return running === "repost" || finished === "repost";
  });
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  // A browser lays the list's content out as blocks, unless told otherwise.
  content: { display: "flex", flexDirection: "column", flexGrow: 1, paddingTop: 12 },
  head: { gap: 12, paddingHorizontal: 16, paddingBottom: 12 },
  row: { paddingHorizontal: 16, paddingBottom: 12 },
  empty: { marginHorizontal: 16 },
  emptyText: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
  footer: { paddingHorizontal: 16 },
});
