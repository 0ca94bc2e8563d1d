import { Stack, useRouter } from "expo-router";
import { FlatList, Keyboard } from "react-native";

import { AboveMiniPlayer, useListEnd } from "@/components/media/library/above-mini-player";
import { MediaAudiobookRow } from "@/components/media/library/audiobook-row";
import { LibraryEmpty } from "@/components/media/library/library-empty";
import { LibraryHead } from "@/components/media/library/library-head";
import { MediaListFooter } from "@/components/media/library/media-list-footer";
import { MediaTrackRow } from "@/components/media/library/track-row";
import type { MediaAudiobook, MediaTrack } from "@/media/media-api";
import { useMediaLibrary, type MediaLibrary } from "@/media/use-media-library";
import { useTrackRows } from "@/media/use-track-rows";
import { PullToRefresh } from "@/platform/pull-to-refresh";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { useTheme } from "@/shell/ui/use-theme";

export default function MediaLibraryScreen() {
  const library = useMediaLibrary();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Медиатека" }} />
      <AboveMiniPlayer>
        <LibraryList library={library} />
      </AboveMiniPlayer>
    </>
  );
}

/** One list for pieces and books, so that what stands at its head stays as the member left it. */
function LibraryList({ library }: { library: MediaLibrary }) {
  const router = useRouter();
  const { colors } = useTheme();
  const paddingBottom = useListEnd();
  const { currentId, playback, press } = useTrackRows();
  const { showsBooks, books, tracks, refreshing, refresh } = library;
  // Once, however often it is pressed.
  const openBook = ({ slug }: MediaAudiobook) =>
    router.navigate({ pathname: "/music/audiobooks/[slug]", params: { slug } });

  return (
    <FlatList<MediaTrack | MediaAudiobook>
      data={showsBooks ? books.items : tracks.items}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <RowBoundary of={item}>
          {"chapterCount" in item ? (
            <MediaAudiobookRow book={item} onPress={openBook} />
          ) : (
            <MediaTrackRow
              track={item}
              playback={item.id === currentId ? playback : "none"}
              onPress={press}
            />
          )}
        </RowBoundary>
      )}
      keyboardShouldPersistTaps="handled"
      // The browser's own way to do this takes a list that grows shorter for a drag.
      onScrollBeginDrag={() => Keyboard.dismiss()}
      onEndReached={showsBooks ? undefined : tracks.loadMore}
      onEndReachedThreshold={0.6}
      // Each row that is held ready makes a key press in the search dearer.
      windowSize={7}
      refreshControl={<PullToRefresh refreshing={refreshing} onRefresh={refresh} color={colors.magenta} />}
      contentContainerStyle={{ paddingBottom }}
      ListHeaderComponent={<LibraryHead library={library} />}
      ListEmptyComponent={<LibraryEmpty library={library} />}
      ListFooterComponent={
        showsBooks || tracks.items === null ? null : (
          <MediaListFooter {...tracks} count={tracks.items.length} onRetry={tracks.retryMore} />
        )
      }
    />
  );
}
