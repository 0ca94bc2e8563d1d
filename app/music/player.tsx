import { router, useNavigation } from "expo-router";
import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { useMediaPlayer } from "@/media/media-player-context";
import { currentTrack } from "@/media/player-state";
import { CircleButton } from "@/media/ui/circle-button";
import { ChevronDownGlyph } from "@/media/ui/media-glyphs";
import { NowPlaying } from "@/media/ui/now-playing";
import { CentredText } from "@/shell/ui/centred-text";
import { RetryButton } from "@/shell/ui/retry-button";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

const toLibrary = () => router.replace("/music");

export default function MediaPlayerScreen() {
  const { colors } = useTheme();
  const { top } = useSafeAreaInsets();
  const player = useMediaPlayer();
  const navigation = useNavigation();
  const track = player && currentTrack(player.state);
  const leave = () => {
    // Once, or the screen beneath would go as well.
    if (!navigation.isFocused()) return;
    if (router.canGoBack()) router.back();
    else toLibrary();
  };
  const stopAndLeave = () => {
    player?.stop();
    leave();
  };
  return (
    <View style={[styles.screen, { paddingTop: top + 4, backgroundColor: colors.bg0 }]}>
      <View style={styles.header}>
        <CircleButton aria-label="Свернуть плеер" onPress={leave}>
          <ChevronDownGlyph color={colors.text0} />
        </CircleButton>
        <Text role="heading" style={[styles.heading, { color: colors.text0 }]}>
          Сейчас играет
        </Text>
        <View style={styles.balance} />
      </View>
      {player && track ? (
        <NowPlaying player={player} track={track} onClose={stopAndLeave} />
      ) : (
        <View style={styles.empty}>
          <CentredText style={[styles.emptyText, { color: colors.text1 }]}>
            Сейчас ничего не играет. Выберите запись в Медиатеке.
          </CentredText>
          <RetryButton label="К Медиатеке" onPress={toLibrary} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  header: { flexDirection: "row", alignItems: "center", paddingHorizontal: 8 },
  heading: { flex: 1, textAlign: "center", fontFamily: fonts.bodyBold, fontSize: 16 },
  balance: { width: hitTarget },
  empty: { flex: 1, alignItems: "center", justifyContent: "center", gap: 16, paddingHorizontal: 32 },
  emptyText: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
