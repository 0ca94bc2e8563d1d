/*
 * Shows a searchable list of people that loads further pages as it is scrolled. The section calls
 * `useDirectory` once and hands the result to its parts, so the search field, the list, the empty
 * message and the footer all speak of the same search. Typing goes into the `text` store,
 * `useSearchPause` passes it on through `setQuery`, and the list draws whatever `people` then
 * holds.
 */
import { useEffect, useRef } from "react";
import { ActivityIndicator, FlatList, StyleSheet, Text, View } from "react-native";

import type { PersonCard } from "../people-api";
import { directoryEmptyMessage, PEOPLE_SEARCH_DEBOUNCE_MS } from "../people-search";
import { useDirectory } from "../use-directory";
import { PersonCardRow } from "./person-card-row";

import { PullToRefresh } from "@/platform/pull-to-refresh";
import { useStore } from "@/shell/store";
import { Card } from "@/shell/ui/card";
import { LoadError } from "@/shell/ui/load-error";
import { LoadFailure } from "@/shell/ui/load-failure";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { SearchField } from "@/shell/ui/search-field";
import { ChatListSkeleton } from "@/shell/ui/skeletons";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { useSearchPause } from "@/shell/use-search-pause";

/**
 * Taken from the hook itself, so the parts below can't drift from what it returns.
 */
type Directory = ReturnType<typeof useDirectory>;
type Props = { onOpenPerson: (userId: string) => void };

/** Finds the portal's members. */
export function PeopleDirectorySection({ onOpenPerson }: Props) {
  const directory = useDirectory();
  // `people` is looked at before `error`: once there is a list, a failed load leaves it standing
  // and puts its error into the list's header. The error fills the section only while there is no
  // list, and without either the skeleton shows.
  const { people, error, loading, search } = directory;
  return (
    <View style={styles.section}>
      <View style={styles.inset}>
        <DirectorySearch directory={directory} />
      </View>
      {people ? (
        <People directory={directory} people={people} onOpenPerson={onOpenPerson} />
      ) : error === null ? (
        <View style={styles.inset}>
          <ChatListSkeleton inset={false} label="Загружаем справочник" />
        </View>
      ) : (
        <LoadFailure message={error} retrying={loading} onRetry={search} />
      )}
    </View>
  );
}

function DirectorySearch({ directory }: { directory: Directory }) {
  const { text, query, loading } = directory;
  // The field shows this value, not `query`, which may lag behind the typing.
  const value = useSearchPause({
    text,
    query,
    onSearch: directory.setQuery,
    pauseMs: PEOPLE_SEARCH_DEBOUNCE_MS,
  });
  // `searching` also covers the pause before a request: with "анн" typed and "ан" still the query,
  // the field already shows that it is at work. Submitting calls `search` directly.
  return (
    <SearchField
      aria-label="Поиск по справочнику людей"
      placeholder="Имя или город"
      value={value}
      onChangeText={text.set}
      onSubmitEditing={directory.search}
      filled={value !== ""}
      onClear={directory.clear}
      searching={loading || value !== query}
    />
  );
}

function People({
  directory,
  people,
  onOpenPerson,
}: Props & { directory: Directory; people: readonly PersonCard[] }) {
  const { colors } = useTheme();
  const list = useRef<FlatList<PersonCard>>(null);
  const { foundFor, error, loading, search } = directory;
  // New results begin at the top instead of at the depth to which the former ones were scrolled.
  // It hangs on `foundFor` rather than `people`, so a longer list under the same `foundFor` keeps
  // its place.
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [foundFor]);
  // The next page is asked for when the end is within 0.4 of the list's visible height: 320 points
  // for a list 800 high. With "handled", a tap on a row opens the person even while the keyboard
  // is up, instead of only closing it.
  return (
    <FlatList
      ref={list}
      data={people}
      keyExtractor={({ userId }) => userId}
      renderItem={({ item }) => (
        <RowBoundary of={item}>
          <PersonCardRow card={item} onPress={onOpenPerson} />
        </RowBoundary>
      )}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      onEndReached={directory.loadMore}
      onEndReachedThreshold={0.4}
      refreshControl={
        <PullToRefresh
          refreshing={directory.refreshing}
          onRefresh={directory.refresh}
          color={colors.magenta}
        />
      }
      contentContainerStyle={styles.list}
      ListHeaderComponent={
        error === null ? null : (
          <View style={styles.error}>
            <LoadError message={error} retrying={loading} onRetry={search} />
          </View>
        )
      }
      ListEmptyComponent={<NobodyFound directory={directory} />}
      ListFooterComponent={<FurtherPage directory={directory} />}
    />
  );
}

function NobodyFound({ directory: { text, query, foundFor, loading } }: { directory: Directory }) {
  const { colors } = useTheme();
  // Subscribes to the typed text here, so a keystroke can render this message without the whole
  // list asking for it.
  const typing = useStore(text) !== query;
  // While a load runs or the typed text is not yet the query, saying that nobody was found would
  // be too early. The message names `foundFor`, the search that the empty list belongs to.
  if (loading || typing) return null;
  return (
    <Card>
      <Text style={[styles.text, { color: colors.text1 }]}>{directoryEmptyMessage(foundFor)}</Text>
    </Card>
  );
}

function FurtherPage({
  directory: { loadingMore, moreError, loading, retryMore },
}: {
  directory: Directory;
}) {
  const { colors } = useTheme();
  // A running load hides the earlier error, so the spinner and the retry never stand together.
  if (loadingMore) return <ActivityIndicator color={colors.magenta} style={styles.spinner} />;
  // Retries through `retryMore`, whereas the error in the list's header retries through `search`.
  return moreError === null ? null : <LoadError message={moreError} retrying={loading} onRetry={retryMore} />;
}

const styles = StyleSheet.create({
  section: { flex: 1, gap: 8 },
  inset: { paddingHorizontal: 16 },
  list: { paddingHorizontal: 16, paddingTop: 4, paddingBottom: 24 },
  error: { paddingBottom: 8 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  spinner: { height: hitTarget },
});
