import { Stack, useIsFocused, useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { SystemBars } from "@/platform/system-bars";
import { InlineError } from "@/shell/ui/inline-error";
import { LoadFailure } from "@/shell/ui/load-failure";
import { unreachable } from "@/shell/ui/unreachable";
import { useBackPress } from "@/shell/use-back-press";
import { SwipeDeck } from "@/union/deck/ui/swipe-deck";
import { collectionByKey } from "@/union/feed/collections";
import { EVERYTHING_FILTERS } from "@/union/feed/feed";
import { FeedEmpty } from "@/union/feed/ui/feed-empty";
import { FeedGrid } from "@/union/feed/ui/feed-grid";
import { FeedNotice } from "@/union/feed/ui/feed-notice";
import { FeedToolbar } from "@/union/feed/ui/feed-toolbar";
import { IntentionFilter } from "@/union/feed/ui/intention-filter";
import { useGridDensity } from "@/union/feed/use-grid-density";
import { useRecommendations } from "@/union/feed/use-recommendations";
import { useUnsavedProfile } from "@/union/profile/use-profile-editor";
import { UnionNav } from "@/union/ui/union-nav";
import type { RecommendationFilters } from "@/union/union-api";
import { useIncomingPending } from "@/union/use-incoming-pending";
import { useUnionApi } from "@/union/use-union-api";

export default function UnionRecommendationsScreen() {
  const params = useLocalSearchParams<{ collection?: string | string[]; from?: string }>();
  const unionApi = useUnionApi();
  const incomingPending = useIncomingPending(unionApi);
  useUnsavedProfile();
  const { columns, changeDensity } = useGridDensity();
  const [collection] = useState(() => collectionByKey(params.collection));
  const [title, setTitle] = useState(collection?.title ?? null);
  const feed = useRecommendations({
    unionApi,
    startWith: collection?.filters ?? {},
    cameFromEntry: params.from === "entry",
  });
  const { items, filters, deck, deckItems, error } = feed;
  const hasFailed = items === null && error !== null;
  // Nothing of the deck can be seen after a failure: back leaves the screen then.
  useBackPress(deck.isOpen && !hasFailed, feed.closeDeck);
  const focused = useIsFocused();
  const { top } = useSafeAreaInsets();

  const startOver = (wanted: RecommendationFilters) => {
    setTitle(null);
    feed.applyFilters(wanted);
  };
  const showEveryone = () => startOver(EVERYTHING_FILTERS);

  return (
    <>
      <Stack.Screen options={{ headerShown: !deck.isOpen || hasFailed, title: "Знакомства" }} />
      {hasFailed ? (
        <LoadFailure message={error} retrying={feed.loading} onRetry={feed.load} />
      ) : (
        // While an open deck loads anew, the grid stands without a header.
        <View
          aria-hidden={deck.isOpen && items !== null}
          style={[
            styles.grid,
            deck.isOpen && { paddingTop: top },
            deck.isOpen && items !== null && unreachable,
          ]}
        >
          <FeedGrid
            items={items}
            columns={columns}
            onOpen={feed.openDeck}
            refreshing={feed.refreshing}
            onRefresh={feed.refresh}
            hasMore={feed.hasMore}
            loadingMore={feed.loadingMore}
            moreError={feed.moreError}
            onLoadMore={feed.loadMore}
            onRetryMore={feed.retryMore}
            header={
              <View style={styles.header}>
                <View>
                  <UnionNav active="recommendations" incomingPending={incomingPending} />
                  <IntentionFilter
                    selected={filters.intentions ?? []}
                    counts={feed.intentionCounts}
                    onChange={feed.chooseIntentions}
                  />
                </View>
                <View style={styles.margins}>
                  <FeedNotice filters={filters} title={title} onReset={() => startOver({})} />
                  {items && items.length > 0 ? (
                    <FeedToolbar
                      total={feed.total}
                      columns={columns}
                      onOpenDeck={() => feed.openDeck(null)}
                      onChangeDensity={changeDensity}
                    />
                  ) : null}
                  {items && error !== null ? <InlineError message={error} /> : null}
                </View>
              </View>
            }
            empty={
              <FeedEmpty
                filters={filters}
                viewedMatchCount={feed.firstPage?.viewedMatchCount ?? 0}
                onShowViewed={() => feed.applyFilters({ ...filters, includeSwiped: true })}
                onReset={() => startOver({})}
                onShowEveryone={showEveryone}
              />
            }
          />
        </View>
      )}
      {deck.isOpen && deckItems ? (
        <View style={StyleSheet.absoluteFill}>
          {/* Without room at the top the offline banner stands there, in the colours of the app. */}
          {focused && top > 0 ? <SystemBars scheme="dark" /> : null}
          <SwipeDeck
            key={deck.opening}
            items={deckItems}
            initialIndex={deckItems.findIndex(({ user }) => user.id === deck.startId)}
            unionApi={unionApi}
            hasMore={feed.hasMore || feed.mayFindMore}
            loadingMore={feed.loadingMore}
            moreError={feed.moreError}
            onNeedMore={feed.loadMore}
            onRetryMore={feed.retryMore}
            onExit={feed.closeDeck}
            onNewCycle={feed.loadNewCycle}
            onShowEveryone={showEveryone}
          />
        </View>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  grid: { flex: 1 },
  header: { gap: 12, paddingBottom: 12 },
  margins: { gap: 12, paddingHorizontal: 16 },
});
