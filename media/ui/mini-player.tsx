import { router } from "expo-router";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { useMediaPlayer } from "../media-player-context";
import { currentTrack } from "../player-state";
import { CircleButton } from "./circle-button";
import { MediaCover } from "./media-cover";
import { CloseGlyph, PauseGlyph, PlayGlyph } from "./media-glyphs";
import { miniPlayerView } from "./mini-player-view";

import { FadingView } from "@/platform/fading-view";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** Unless larger text wants more. */
export const MINI_PLAYER_HEIGHT = hitTarget + 12;

export function useMiniPlayerShown(): boolean {
  const player = useMediaPlayer();
  return player !== null && player.state.status !== "idle";
}

/** What plays, in a bar at the bottom of a screen. It takes no room while the player holds nothing. */
export function MiniPlayer() {
  const { colors } = useTheme();
  const player = useMediaPlayer();
  const view = player && miniPlayerView(player.state, player.callBusy);
  const Glyph = view?.primary === "pause" ? PauseGlyph : PlayGlyph;
  return (
    <View>
      {view ? (
        <FadingView style={[styles.bar, { backgroundColor: colors.bg1, borderTopColor: colors.glassBorder }]}>
          <Touchable
            aria-label={`${view.title}, ${view.subtitle}`}
            accessibilityHint="Открывает плеер на весь экран"
            onPress={() => router.navigate("/music/player")}
            style={styles.body}
          >
            <MediaCover uri={currentTrack(player.state)?.coverUrl ?? null} size={40} />
            <View style={styles.texts}>
              <Text numberOfLines={1} style={[styles.title, { color: colors.text0 }]}>
                {view.title}
              </Text>
              <Text numberOfLines={1} style={[styles.subtitle, { color: colors.text1 }]}>
                {view.subtitle}
              </Text>
            </View>
          </Touchable>
          <CircleButton
            aria-label={view.primaryLabel}
            aria-busy={view.waiting}
            onPress={view.primary === "pause" ? player.pause : player.play}
          >
            {view.waiting ? <ActivityIndicator color={colors.text0} /> : <Glyph color={colors.text0} />}
          </CircleButton>
          <CircleButton aria-label="Остановить и закрыть плеер" onPress={player.stop}>
            <CloseGlyph color={colors.text1} />
          </CircleButton>
          <View aria-hidden style={[styles.line, { backgroundColor: colors.bg2 }]}>
            <View
              style={[styles.played, { width: `${view.progress * 100}%`, backgroundColor: colors.magenta }]}
            />
          </View>
        </FadingView>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: "row",
    alignItems: "center",
    paddingRight: 4,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  body: {
    flex: 1,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: MINI_PLAYER_HEIGHT,
    paddingLeft: 12,
    paddingRight: 4,
    paddingVertical: 8,
    overflow: "hidden",
  },
  texts: { flex: 1 },
  title: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 19 },
  subtitle: { fontFamily: fonts.body, fontSize: 12, lineHeight: 16 },
  line: { position: "absolute", top: 0, left: 0, right: 0, height: 2, pointerEvents: "none" },
  played: { height: 2 },
});
