import type { ReactElement, ReactNode } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { useUnsavedProfile } from "../../profile/use-profile-editor";
import type { UnionSection } from "../../sections";
import { UnionNav } from "../../ui/union-nav";
import { UnionLoading } from "../../ui/union-states";
import type { UnionList } from "../use-union-list";

import { PullToRefresh } from "@/platform/pull-to-refresh";
import { ActionFailure } from "@/shell/ui/action-failure";
import { LoadFailure } from "@/shell/ui/load-failure";
import { PressGuard } from "@/shell/ui/press-guard";
import { useTheme } from "@/shell/ui/use-theme";

type Props<Item> = {
  section: UnionSection;
  /** Which of its lists is shown, where the member chooses among several. */
  tab?: string;
  incomingPending: number;
  list: Pick<
    UnionList<unknown, unknown>,
    "error" | "loading" | "refreshing" | "load" | "refresh" | "actionError"
  >;
  /** None until they are loaded. */
  items: readonly Item[] | null;
  keyOf: (item: Item) => string;
  renderItem: (item: Item) => ReactElement;
  /** What a screen reader says while they are being loaded. */
  loadingLabel: string;
  empty: ReactElement;
  /** Stands above the items. */
  children?: ReactNode;
};

/** A section of matchmaking that lists people. */
export function UnionListPage<Item>({
  section,
  tab,
  incomingPending,
  list,
  items,
  keyOf,
  renderItem,
  loadingLabel,
  empty,
  children,
}: Props<Item>) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  useUnsavedProfile();
  return (
    <View style={styles.fill}>
      <ActionFailure message={list.actionError} />
      <FlatList
        data={items}
        keyExtractor={keyOf}
        renderItem={({ item }) => <View style={styles.inset}>{renderItem(item)}</View>}
        refreshControl={
          <PullToRefresh refreshing={list.refreshing} onRefresh={list.refresh} color={colors.magenta} />
        }
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
        ListHeaderComponent={
          <View style={styles.head}>
            <UnionNav active={section} incomingPending={incomingPending} />
            {children ? <View style={[styles.inset, styles.above]}>{children}</View> : null}
          </View>
        }
        ListEmptyComponent={
          items ? (
            empty
          ) : list.error === null ? (
            <UnionLoading label={loadingLabel} />
          ) : (
            <LoadFailure message={list.error} retrying={list.loading} onRetry={list.load} />
          )
        }
      />
      {/*
        Whoever comes or goes moves the others: a press meant for one person must not answer another. A list that has
        just been loaded or chosen moves nobody.
      */}
      {items ? <PressGuard key={tab} onTop={items.map(keyOf).join()} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { flexGrow: 1, gap: 12 },
  head: { gap: 4 },
  inset: { paddingHorizontal: 16 },
  above: { gap: 12 },
});
