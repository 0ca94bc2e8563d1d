/*
 * Gives a shared screen most of the room and puts the other people into a scrolling strip at its
 * side or below. A press on the screen opens it in full, which is the only state kept here. The
 * small picture mode drops the strip, the press and the full view, so the stage stands alone.
 */
import { useState } from "react";
import { ScrollView, StyleSheet, Text, View } from "react-native";

import { participantAccessibilityLabel } from "../call-people";
import { stageStrip } from "../video-layout";
import { FullScreenPicture } from "./full-screen-picture";
import { PictureTile, type Picture } from "./picture-tile";
import { TileCaption } from "./tile-caption";

import { CallIcon } from "@/calls/ui/call-icon";
import { VideoView } from "@/platform/video-view";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { confirmTap } from "@/shell/ui/haptics";
import { fonts, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { stage: Picture; strip: readonly Picture[]; wide: boolean; pip: boolean };

/** The screen that somebody shows, and everyone else beside or below it. */
export function ScreenStage({ stage, strip, wide, pip }: Props) {
  // The small picture mode only hides the full view and doesn't reset this. Somebody who had the
  // screen expanded finds it so again on return.
  const [expanded, setExpanded] = useState(false);
  // `stageStrip` picks the place from the number of others and the window's shape. In the small
  // picture it isn't asked at all.
  const stripAt = pip ? "none" : stageStrip(strip.length, wide);
  const beside = stripAt === "side";
  // Expanding needs a stream, so there is nothing to press while the screen is being prepared. The
  // strip's tiles are keyed by user id, hence it must hold no more than one picture for each
  // person.
  return (
    <View style={[styles.stage, beside && styles.row]}>
      <SharedScreen
        {...stage}
        canExpand={stage.stream !== null && !pip}
        onExpand={() => {
          confirmTap();
          setExpanded(true);
        }}
      />
      {stripAt === "none" ? null : (
        <View role="list" aria-label="Остальные в звонке" style={beside ? styles.side : styles.bottom}>
          <ScrollView horizontal={!beside} contentContainerStyle={styles.strip}>
            {strip.map((picture) => (
              <View key={picture.tile.userId} style={styles.stripTile}>
                <PictureTile {...picture} avatarSize={40} />
              </View>
            ))}
          </ScrollView>
        </View>
      )}
      <FullScreenPicture
        visible={expanded && !pip}
        stream={stage.stream}
        name={stage.person.participant.user.name}
        onClose={() => setExpanded(false)}
      />
    </View>
  );
}

type SharedScreenProps = Picture & { canExpand: boolean; onExpand: () => void };

/**
 * The whole area is one press target, and the expand sign in its corner is a mere hint, hidden
 * from screen readers. Until the stream comes, the sharer's avatar and a waiting text fill the
 * place.
 */
function SharedScreen({ person, stream, canExpand, onExpand }: SharedScreenProps) {
  const { colors } = useTheme();
  const { user } = person.participant;
  // The label is always that of a screen, so the state of the sharer's camera isn't mentioned.
  const label = participantAccessibilityLabel(person, { screen: true, cameraOff: false });
  return (
    <Touchable
      aria-label={`${label}. Развернуть во весь экран`}
      disabled={!canExpand}
      onPress={onExpand}
      style={[
        styles.shared,
        { backgroundColor: colors.bg1, borderColor: person.speaking ? colors.cyan : colors.glassBorder },
      ]}
    >
      {stream ? (
        <VideoView stream={stream} fit="contain" style={StyleSheet.absoluteFill} />
      ) : (
        <View style={styles.waiting}>
          <ChatAvatar id={user.id} name={user.name} uri={user.avatarUrl} size={72} />
          <Text style={[styles.note, { color: colors.text1 }]}>Готовим показ экрана…</Text>
        </View>
      )}
      {canExpand ? (
        <View
          aria-hidden
          style={[styles.expand, { backgroundColor: colors.bg1, borderColor: colors.glassBorder }]}
        >
          <CallIcon name="expand" size={20} color={colors.text0} />
        </View>
      ) : null}
      <TileCaption person={person} screen overPicture={stream !== null} />
    </Touchable>
  );
}

/**
 * One distance for both the stage and the strip, so the tiles stand as far from each other as from
 * the shared screen.
 */
const GAP = 8;

/**
 * Growing content lets a few tiles share the strip's full length, and the minimum of 88 makes many
 * of them scroll. In a strip 360 wide, three need 3 × 88 + 2 × 8 = 280 and stretch, while five
 * need 5 × 88 + 4 × 8 = 472 and scroll.
 */
const styles = StyleSheet.create({
  stage: { flex: 1, gap: GAP },
  row: { flexDirection: "row" },
  side: { width: "30%" },
  bottom: { height: 120 },
  strip: { flexGrow: 1, gap: GAP },
  // In a crowd they keep their size, and the strip scrolls.
  stripTile: { flex: 1, minWidth: 88, minHeight: 88 },
  shared: {
    flex: 1,
    borderWidth: 2,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  expand: {
    position: "absolute",
    top: 8,
    right: 8,
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: 20,
  },
  waiting: { flex: 1, alignItems: "center", justifyContent: "center", gap: 12, padding: 12 },
  note: { fontFamily: fonts.bodyMedium, fontSize: 14, lineHeight: 20, textAlign: "center" },
});
