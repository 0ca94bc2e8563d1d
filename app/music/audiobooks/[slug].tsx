import { Stack, useLocalSearchParams } from "expo-router";
import { FlatList } from "react-native";

import { AboveMiniPlayer, useListEnd } from "@/media/library/ui/above-mini-player";
import { AudiobookHead } from "@/media/library/ui/audiobook-head";
import { MediaEmptyText } from "@/media/library/ui/library-empty";
import { MediaTrackRow } from "@/media/library/ui/track-row";
import { useAudiobook } from "@/media/library/use-audiobook";
import { useTrackRows } from "@/media/library/use-track-rows";
import type { MediaAudiobookPage } from "@/media/media-api";
import { LoadFailure } from "@/shell/ui/load-failure";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { MediaListSkeleton } from "@/shell/ui/skeletons";

export default function MediaAudiobookScreen() {
  const { slug = "" } = useLocalSearchParams<{ slug: string }>();
  return <Audiobook key={slug} slug={slug} />;
}

function Audiobook({ slug }: { slug: string }) {
  const { book, chapters, error, loading, load } = useAudiobook(slug);
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: book?.title ?? "Аудиокнига" }} />
      <AboveMiniPlayer>
        {book ? (
          <Chapters book={book} chapters={chapters} />
        ) : error === null ? (
          <MediaListSkeleton label="Загружаем книгу" />
        ) : (
          <LoadFailure message={error} retrying={loading} onRetry={load} />
        )}
      </AboveMiniPlayer>
    </>
  );
}

function Chapters({ book, chapters }: MediaAudiobookPage) {
  const paddingBottom = useListEnd();
  const { currentId, playback, press } = useTrackRows();
  return (
    <FlatList
      data={chapters}
      keyExtractor={({ id }) => id}
      renderItem={({ item, index }) => (
        <RowBoundary of={item}>
          <MediaTrackRow
            track={item}
            place={index + 1}
            playback={item.id === currentId ? playback : "none"}
            onPress={press}
          />
        </RowBoundary>
      )}
      contentContainerStyle={{ paddingBottom }}
      ListHeaderComponent={<AudiobookHead book={book} chapterCount={chapters.length} />}
      ListEmptyComponent={<MediaEmptyText>Глав пока нет — их ещё не опубликовали.</MediaEmptyText>}
    />
  );
}
