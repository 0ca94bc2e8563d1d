import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import type { MediaTrack } from "../media-api";
import type { MediaPlayerContextValue } from "../media-player-context";
import { formatClock, isActive } from "../player-state";
import { MediaCover } from "./media-cover";
import { PlayerControls } from "./player-controls";
import { SeekBar } from "./seek-bar";

import { Button } from "@/shell/ui/button";
import { CentredText } from "@/shell/ui/centred-text";
import { InlineError } from "@/shell/ui/inline-error";
import { RetryButton } from "@/shell/ui/retry-button";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { player: MediaPlayerContextValue; track: MediaTrack; onClose: () => void };

/** The piece that the player holds, and all that can be done with it. */
export function NowPlaying({ player, track, onClose }: Props) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const { status, positionSec, durationSec, error } = player.state;
  const seekable = status !== "loading" && status !== "error";
  const byline = [track.artist, track.album].filter(Boolean).join(" · ");
  const time = [styles.time, { color: colors.text1 }];
  return (
    <ScrollView contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}>
      <View style={styles.cover}>
        <MediaCover uri={track.coverUrl} size={Math.min(width - 64, 320)} />
      </View>
      <View style={styles.texts}>
        <Text selectable style={[styles.title, { color: colors.text0 }]}>
          {track.title}
        </Text>
        {byline ? (
          <Text selectable style={[styles.byline, { color: colors.text1 }]}>
            {byline}
          </Text>
        ) : null}
      </View>
      <View style={styles.wide}>
        <SeekBar
          // A drag that began in another piece has no place in this one.
          key={track.id}
          positionSec={positionSec}
          durationSec={durationSec}
          disabled={!seekable}
          onSeek={player.seekTo}
        />
        <View style={styles.times}>
          <Text style={time}>{formatClock(positionSec)}</Text>
          <Text style={time}>{durationSec > 0 ? formatClock(durationSec) : "—:—"}</Text>
        </View>
      </View>
      <PlayerControls player={player} seekable={seekable} />
      <CentredText accessibilityLiveRegion="polite" style={[styles.status, { color: colors.text1 }]}>
        {statusText(player)}
      </CentredText>
      {status === "error" ? (
        <View style={styles.failure}>
          <InlineError message={error ?? "Не удалось воспроизвести запись."} />
          <RetryButton onPress={player.play} />
        </View>
      ) : null}
      <Button
        label="Остановить и закрыть"
        hint="Останавливает звук и убирает плеер из шторки"
        onPress={onClose}
      />
    </ScrollView>
  );
}

function statusText({ state, callBusy }: MediaPlayerContextValue): string {
  if (callBusy && !isActive(state)) return "Идёт звонок — запись продолжится, когда он закончится.";
  if (state.status === "buffering") return "Ждём сеть…";
  if (state.status === "loading") return "Загружаем запись…";
  if (state.status === "ended") return "Запись дослушана. Нажмите «Играть», чтобы начать сначала.";
  return "";
}

const styles = StyleSheet.create({
  page: { alignItems: "center", gap: 20, paddingTop: 16, paddingHorizontal: 24 },
  wide: { alignSelf: "stretch", gap: 2 },
  cover: { borderRadius: radius.sm, boxShadow: "0 10px 32px rgba(24, 15, 44, 0.2)" },
  texts: { alignSelf: "stretch", gap: 6 },
  title: { textAlign: "center", fontFamily: fonts.displayMedium, fontSize: 20, lineHeight: 28 },
  byline: { textAlign: "center", fontFamily: fonts.body, fontSize: 15, lineHeight: 21 },
  times: { flexDirection: "row", justifyContent: "space-between" },
  time: { fontFamily: fonts.mono, fontSize: 12, fontVariant: ["tabular-nums"] },
  // Room for two lines: what stands below stays where it is.
  status: { minHeight: 40, fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  failure: { alignSelf: "stretch", alignItems: "center", gap: 10 },
});
