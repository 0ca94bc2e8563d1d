import { Stack, useLocalSearchParams, useNavigation, useRouter } from "expo-router";
import { useEffect, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { createBlogApi, type BlogPost } from "@/blog/blog-api";
import { subscribeBlogChanges } from "@/blog/blog-changes";
import { openBlogAuthor, openBlogFeed } from "@/blog/blog-navigation";
import { blogNoticeFor, forgetBlogNotice } from "@/blog/blog-notice";
import { createBlogPostRecord } from "@/blog/blog-post-record";
import { BlogFeedSkeleton } from "@/blog/ui/blog-feed-skeleton";
import { BlogPostCard } from "@/blog/ui/blog-post-card";
import { useBlogPostActions } from "@/blog/use-blog-post-actions";
import { PullToRefresh } from "@/platform/pull-to-refresh";
import { useSession } from "@/shell/session/session-context";
import { CentredText } from "@/shell/ui/centred-text";
import { InlineError } from "@/shell/ui/inline-error";
import { LoadFailure } from "@/shell/ui/load-failure";
import { RetryButton } from "@/shell/ui/retry-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { useLoadedRecord } from "@/shell/use-loaded-record";

export default function BlogPostScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Пост" }} />
      <Post key={id} id={id} />
    </>
  );
}

function Post({ id }: { id: string }) {
  const { api } = useSession();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const [record] = useState(() => createBlogPostRecord(createBlogApi(api), id));
  const { data, error, loading } = useLoadedRecord(record);
  useEffect(() => subscribeBlogChanges(record.follow), [record]);
  const notice = useNotice(id);
  const [now] = useState(() => new Date());
  const [refreshing, setRefreshing] = useState(false);
  const { deleted, leave } = useLeaving();
  const { dialog, cards, repost, copy, askDelete } = useBlogPostActions(leave);

  // To the member who has just deleted it, it is no news that the post is gone.
  const post = deleted ?? data;
  if (post === "gone") return <PostGone />;
  if (post === null) {
    return error === null ? (
      <BlogFeedSkeleton />
    ) : (
      <LoadFailure message={error} retrying={loading} onRetry={() => void record.load()} />
    );
  }
  const refresh = () => {
    setRefreshing(true);
    void record.load().then(() => setRefreshing(false));
  };
  return (
    <>
      <ScrollView
        contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}
        refreshControl={<PullToRefresh refreshing={refreshing} onRefresh={refresh} color={colors.magenta} />}
      >
        {notice !== null && <InlineError message={notice} />}
        <BlogPostCard
          post={post}
          now={now}
          variant="full"
          cards={cards}
          onOpenAuthor={openBlogAuthor}
          onRepost={repost}
          onCopy={copy}
          onDelete={askDelete}
        />
      </ScrollView>
      {dialog}
    </>
  );
}

/** The composer's last word stays for as long as the screen is open, and belongs to this visit only. */
function useNotice(postId: string): string | null {
  const [notice] = useState(() => blogNoticeFor(postId));
  useEffect(() => forgetBlogNotice(postId), [postId]);
  return notice;
}

/** Leaves once the post was deleted here, unless something else has come to lie over this screen. */
function useLeaving(): { deleted: BlogPost | null; leave: (deleted: BlogPost) => void } {
  const router = useRouter();
  const navigation = useNavigation();
  const [deleted, setDeleted] = useState<BlogPost | null>(null);
  return {
    deleted,
    leave(post) {
      if (!navigation.isFocused()) return;
      setDeleted(post);
      if (router.canGoBack()) router.back();
      else router.replace("/blog");
    },
  };
}

function PostGone() {
  const { colors } = useTheme();
  return (
    <View style={styles.gone}>
      <CentredText
        role="alert"
        accessibilityLiveRegion="polite"
        style={[styles.goneText, { color: colors.text0 }]}
      >
        Пост не найден — возможно, автор его удалил.
      </CentredText>
      <RetryButton label="К ленте" onPress={openBlogFeed} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: 12, paddingHorizontal: 16, paddingTop: 8 },
  gone: { flex: 1, alignItems: "center", justifyContent: "center", gap: 16, padding: 24 },
  goneText: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
