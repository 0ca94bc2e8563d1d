/*
 * Lays the candidates out in a virtualized list whose items are whole rows of tiles. The window's
 * width and the chosen columns give the tile size, which in turn fixes the height of a row, so the
 * list can place rows without measuring them. Loading, an empty result and the footer are told
 * apart by `items`: null shows the skeleton, an empty array shows `empty`, and the footer appears
 * with either kind of array.
 */
import { LegendList } from "@legendapp/list/react-native";
import type { ReactElement } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import type { GridDensity } from "../../deck-preferences";
import type { RecommendationItem } from "../../records";
import { UNION_GRID, UnionGridSkeleton } from "../../ui/union-states";
import { tileSize } from "../feed";
import { FeedFooter } from "./feed-footer";
import { RecommendationTile } from "./recommendation-tile";

import { PullToRefresh } from "@/platform/pull-to-refresh";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  /** None until they have loaded. */
  items: readonly RecommendationItem[] | null;
  columns: GridDensity;
  onOpen: (userId: string) => void;
  refreshing: boolean;
  onRefresh: () => void;
  hasMore: boolean;
  loadingMore: boolean;
  moreError: string | null;
  /**
   * Called both when the end of the list comes near and by the footer's button, so the caller has
   * to cope with repeated calls.
   */
  onLoadMore: () => void;
  onRetryMore: () => void;
  header: ReactElement;
  /** In place of the tiles when nobody was found. */
  empty: ReactElement;
};

/** The candidates as tiles. What stands at its head stays in place while others load. */
export function FeedGrid({ items, columns, onOpen, refreshing, onRefresh, header, empty, ...more }: Props) {
  const { colors } = useTheme();
  const { width } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  // Follows the window, so turning the phone gives the tiles a new size.
  const size = tileSize(width, columns, UNION_GRID.margin, UNION_GRID.gap);
  // Built anew at each render. The list therefore compares rows by the items in them, not by the
  // arrays.
  const rows = inRows(items ?? [], columns);
  // A row's key joins the ids in it, so a change of columns or of who stands in the row makes it
  // another row. The fixed height is the tile plus the gap that the row's style adds below; change
  // one and the other has to follow, or rows would overlap or drift apart.
  return (
    <LegendList
      style={styles.list}
      contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
      data={rows}
      keyExtractor={(row) => row.map(({ user }) => user.id).join()}
      itemsAreEqual={(former, row) =>
        former.length === row.length && former.every((item, index) => item === row[index])
      }
      // Without it the rows on the screen keep their tiles as they were.
      extraData={size}
      renderItem={({ item: row }) => (
        <View style={styles.row}>
          {row.map((item) => (
            <RowBoundary key={item.user.id} of={item}>
              <RecommendationTile item={item} size={size} onOpen={() => onOpen(item.user.id)} />
            </RowBoundary>
          ))}
        </View>
      )}
      estimatedItemSize={size + UNION_GRID.gap}
      getFixedItemSize={() => size + UNION_GRID.gap}
      drawDistance={600}
      onEndReached={more.onLoadMore}
      onEndReachedThreshold={0.6}
      refreshControl={<PullToRefresh refreshing={refreshing} onRefresh={onRefresh} color={colors.magenta} />}
      ListHeaderComponent={header}
      ListEmptyComponent={items ? empty : <UnionGridSkeleton size={size} columns={columns} />}
      ListFooterComponent={items && <FeedFooter {...more} onRetry={more.onRetryMore} />}
    />
  );
}

/**
 * Seven items in three columns become rows of 3, 3 and 1. No items give no rows, which is what
 * makes the list show its empty component.
 */
function inRows(items: readonly RecommendationItem[], columns: GridDensity): RecommendationItem[][] {
  return Array.from({ length: Math.ceil(items.length / columns) }, (_, row) =>
    items.slice(row * columns, (row + 1) * columns),
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  // A browser lays the list's content out as blocks, unless told otherwise.
  content: { display: "flex", flexDirection: "column", flexGrow: 1 },
  row: {
    flexDirection: "row",
    gap: UNION_GRID.gap,
    paddingHorizontal: UNION_GRID.margin,
    paddingBottom: UNION_GRID.gap,
  },
});
