/*
 * Lays out the whole call screen: header, people or pictures, notices, and the buttons at the
 * edge. The phase, the shape of the window and the small picture mode choose between the parts,
 * while all data and actions come from one `calls` value handed down. `useGroupCallScreen` ties
 * the view to what lies outside it and has to run on each render, before any choice of layout.
 */
import { StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import type { GroupCallsValue } from "../group-call-context";
import { camerasOn } from "../group-call-view";
import { useGroupCallScreen } from "../use-group-call-screen";
import { GroupCallControls } from "./group-call-controls";
import { GroupCallHeader } from "./group-call-header";
import { ParticipantList } from "./participant-list";
import { VideoGrid } from "./video-grid";

import { EndedActions } from "@/calls/ui/ended-actions";
import { Button } from "@/shell/ui/button";
import { confirmTap } from "@/shell/ui/haptics";
import { fonts, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** The whole of a group call: who is in it, who speaks, and what the member can do. */
export function GroupCallView({ calls, inFront }: { calls: GroupCallsValue; inFront: boolean }) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const { width, height } = useWindowDimensions();
  useGroupCallScreen(calls, inFront);
  const { state, pipActive } = calls;
  const ended = state.phase === "ended";
  // A square window counts as tall. Wide puts the buttons at the side instead of below, and the
  // same flag goes down to the header, the list and the grid.
  const wide = width > height;
  // Adds the system's insets to the margins of the screen: with an inset of 24 on top, a tall
  // window gets 24 + 16 = 40 and a wide one 24 + 8 = 32. The small picture gets none of this, as
  // it has no room to give away.
  const edges = {
    paddingTop: insets.top + (wide ? 8 : 16),
    paddingBottom: insets.bottom + (wide ? 8 : 20),
    paddingLeft: insets.left + 16,
    paddingRight: insets.right + 16,
  };
  // The small picture always holds the grid, even with no camera on, and drops header, notices and
  // buttons. Otherwise the grid needs a running call with at least one camera. An ended call falls
  // back to the list, though its people may still be marked as filming.
  return (
    <View style={[styles.screen, wide && styles.wide, { backgroundColor: colors.bg0 }, !pipActive && edges]}>
      <View style={styles.main}>
        {pipActive ? null : <GroupCallHeader calls={calls} wide={wide} />}
        <View style={styles.body}>
          {pipActive || (!ended && camerasOn(state.call) > 0) ? (
            <VideoGrid calls={calls} wide={wide} pip={pipActive} />
          ) : (
            <ParticipantList calls={calls} wide={wide} />
          )}
        </View>
        {pipActive ? null : <Notices calls={calls} />}
      </View>
      {pipActive ? null : (
        <View style={wide ? styles.side : styles.footer}>
          {ended ? (
            <EndedActions
              error={state.error}
              onClose={() => {
                confirmTap();
                calls.dismiss();
              }}
            />
          ) : (
            <GroupCallControls calls={calls} upright={wide} />
          )}
        </View>
      )}
    </View>
  );
}

/**
 * Both notices can stand there together. The end of the call removes the bar about the own screen
 * even if `screenOn` is still set, but an action error remains until it is closed.
 */
function Notices({ calls }: { calls: GroupCallsValue }) {
  const { phase, actionError } = calls.state;
  return (
    <>
      {actionError ? <ActionError text={actionError} onClose={calls.clearActionError} /> : null}
      {calls.screenOn && phase !== "ended" ? (
        <OwnScreenBar onStop={() => void calls.toggleScreenShare()} />
      ) : null}
    </>
  );
}

/** Why the camera or the screen can't be shown. It stays until it is pressed. */
function ActionError({ text, onClose }: { text: string; onClose: () => void }) {
  // The label replaces the inner text for a screen reader, so it repeats the message before it
  // says how to close it.
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={`${text}. Нажмите, чтобы закрыть`}
      accessibilityLiveRegion="polite"
      onPress={onClose}
      style={[styles.card, { backgroundColor: colors.bg2, borderColor: colors.glassBorder }]}
    >
      <Text style={[styles.cardText, { color: colors.text0 }]}>{text}</Text>
    </Touchable>
  );
}

/**
 * Its action is a toggle and not a plain stop. That works because the bar is mounted only while
 * the screen is shown.
 */
function OwnScreenBar({ onStop }: { onStop: () => void }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: colors.bg1, borderColor: colors.glassBorder }]}>
      <Text style={[styles.cardText, { color: colors.text0 }]}>Остальные видят ваш экран</Text>
      <Button
        label="Остановить показ"
        palette={{ text: colors.text0, border: colors.magenta }}
        onPress={() => {
          confirmTap();
          onStop();
        }}
        style={styles.stop}
      />
    </View>
  );
}

/**
 * Both notices share `card`, so a change there moves the error and the bar alike.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  wide: { flexDirection: "row", gap: 16 },
  main: { flex: 1, gap: 8 },
  body: { flex: 1 },
  // Of one height, whichever buttons stand there.
  footer: { minHeight: 80, alignItems: "center", justifyContent: "center", paddingTop: 16 },
  side: { justifyContent: "center" },
  card: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  cardText: { flex: 1, fontFamily: fonts.bodyMedium, fontSize: 15, lineHeight: 21 },
  stop: { borderWidth: 2, borderRadius: 22 },
});
