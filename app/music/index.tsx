import { Stack, useRouter } from "expo-router";
import { FlatList, Keyboard } from "react-native";

import { AboveMiniPlayer, useListEnd } from "@/media/library/ui/above-mini-player";
import { MediaAudiobookRow } from "@/media/library/ui/audiobook-row";
import { LibraryEmpty } from "@/media/library/ui/library-empty";
import { LibraryHead } from "@/media/library/ui/library-head";
import { MediaListFooter } from "@/media/library/ui/media-list-footer";
import { MediaTrackRow } from "@/media/library/ui/track-row";
import { useMediaLibrary, type MediaLibrary } from "@/media/library/use-media-library";
import { useTrackRows } from "@/media/library/use-track-rows";
import type { MediaAudiobook, MediaTrack } from "@/media/media-api";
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
