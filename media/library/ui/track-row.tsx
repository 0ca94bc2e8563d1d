/*
 * Shows one track as a row of the shared kind and adds a badge for its playback state. That state
 * comes from the caller and steers the label, the hint and the badge together. The row does not
 * touch the player itself; a press hands the track back.
 */
import { StyleSheet, Text, View } from "react-native";

import type { MediaTrack } from "../../media-api";
import { PauseGlyph, PlayGlyph } from "../../ui/media-glyphs";
import { playbackBadge, trackDetails, trackLabel, trackTitle, type Playback } from "../track-texts";
import { MediaRow } from "./media-row";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** With large type the title needs the room. */
const BADGE_FONT_SCALE_MAX = 1.2;

type Props = {
  track: MediaTrack;
  playback: Playback;
  onPress: (track: MediaTrack) => void;
  /** That of a chapter in its book. */
  place?: number;
};

export function MediaTrackRow({ track, playback, onPress, place }: Props) {
  // Only "playing" announces a pause; in any other state the hint says that a press starts the
  // recording.
  return (
    <MediaRow
      label={trackLabel(track, playback, place)}
      hint={playback === "playing" ? "Ставит на паузу" : "Включает запись"}
      coverUrl={track.coverUrl}
      coverSize={48}
      title={trackTitle(track, place)}
      // Without either the row still keeps its height.
      lines={[trackDetails(track) || "\u00a0"]}
      onPress={() => onPress(track)}
    >
      <PlaybackBadge playback={playback} />
    </MediaRow>
  );
}

function PlaybackBadge({ playback }: { playback: Playback }) {
  const { colors } = useTheme();
  const text = playbackBadge(playback);
  // A state without a text has no badge at all, so the glyph is chosen only among the states that
  // have one.
  if (text === null) return null;
  // The glyph shows the state, not what a press would do: play while it plays. Any other state
  // with a text gets the pause glyph.
  const Glyph = playback === "playing" ? PlayGlyph : PauseGlyph;
  return (
    <View style={[styles.badge, { backgroundColor: colors.bg2 }]}>
      <Glyph color={colors.text0} size={12} />
      <Text maxFontSizeMultiplier={BADGE_FONT_SCALE_MAX} style={[styles.text, { color: colors.text0 }]}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: 12,
  },
  text: { fontFamily: fonts.bodySemiBold, fontSize: 12, lineHeight: 16 },
});
