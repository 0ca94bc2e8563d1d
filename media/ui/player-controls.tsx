import { ActivityIndicator, StyleSheet, View } from "react-native";

import type { MediaPlayerContextValue } from "../media-player-context";
import { hasNext, hasPrevious, isActive, SKIP_SECONDS } from "../player-state";
import { CircleButton } from "./circle-button";
import { PauseGlyph, PlayGlyph, SkipGlyph } from "./media-glyphs";

import { hitTarget } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  player: MediaPlayerContextValue;
  /** Whether there is a place to skip from. */
  seekable: boolean;
};

export function PlayerControls({ player, seekable }: Props) {
  const { colors } = useTheme();
  const { state } = player;
  const active = isActive(state);
  const busy = state.status === "loading" || state.status === "buffering";
  const failed = state.status === "error";
  const Glyph = active ? PauseGlyph : PlayGlyph;

  const skipButton = (label: string, forward: boolean) => (
    <CircleButton
      aria-label={`${label} на ${SKIP_SECONDS} секунд`}
      size={hitTarget + 12}
      disabled={!seekable}
      onPress={() => player.skip(forward ? SKIP_SECONDS : -SKIP_SECONDS)}
      style={!seekable && styles.faded}
    >
      <SkipGlyph forward={forward} color={colors.text0} />
    </CircleButton>
  );
  return (
    <View style={styles.row}>
      {hasPrevious(state) ? (
        <CircleButton aria-label="Предыдущая запись" onPress={player.previous}>
          <SkipGlyph forward={false} size={22} color={colors.text0} />
        </CircleButton>
      ) : null}
      {skipButton("Назад", false)}
      <CircleButton
        aria-label={active ? "Пауза" : "Играть"}
        aria-busy={busy}
        size={72}
        disabled={failed}
        onPress={active ? player.pause : player.play}
        style={[{ backgroundColor: colors.magenta }, failed && styles.faded]}
      >
        {busy ? (
          <ActivityIndicator size="large" color={colors.onAccent} />
        ) : (
          <Glyph size={32} color={colors.onAccent} />
        )}
      </CircleButton>
      {skipButton("Вперёд", true)}
      {hasNext(state) ? (
        <CircleButton aria-label="Следующая запись" onPress={player.next}>
          <SkipGlyph forward size={22} color={colors.text0} />
        </CircleButton>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 20 },
  faded: { opacity: 0.5 },
});
