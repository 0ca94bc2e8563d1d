/*
 * Draws the top of a group call: the heading, a line with the head count and the time, the limits
 * of the call, and who shows a screen. All of it is derived from `calls.state` on each render, and
 * the phase decides which parts remain after the end. The running time is read in a component of
 * its own below the heading. A long press on the heading asks `calls` for a diagnostics text and
 * puts it into an alert.
 */
import { StyleSheet, Text, View } from "react-native";

import type { GroupCallsValue } from "../group-call-context";
import { peopleLabel, screenSharer } from "../group-call-view";

import { useElapsedLabel } from "@/calls/elapsed";
import { showAlert } from "@/shell/alert";
import { PressArea } from "@/shell/ui/press-area";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** The people below need the room. */
const FONT_SCALE_MAX = 1.2;

type Props = { calls: GroupCallsValue; wide: boolean };

/** How many are in the call, for how long, and who shows a screen. */
export function GroupCallHeader({ calls, wide }: Props) {
  const { colors } = useTheme();
  const { phase, call } = calls.state;
  // The state can still hold the call after its end, so the phase is asked first. Otherwise the
  // header would go on naming somebody who shows a screen.
  const sharer = phase === "ended" ? null : screenSharer(call);
  // Built once for two places: in the title's row when wide, under the limits otherwise. The
  // `Text` stays mounted while nobody shows a screen, so the live region only changes its content
  // when a name comes or goes.
  const sharerLine = (
    <Text accessibilityLiveRegion="polite" style={[styles.sharer, { color: colors.text0 }]}>
      {sharer && (sharer.id === calls.selfId ? "Вы показываете экран" : `${sharer.name} показывает экран`)}
    </Text>
  );

  // A failed request becomes null and opens no alert. That also lets the long press drop the
  // promise without an unhandled rejection.
  async function showDiagnostics(): Promise<void> {
    const message = await calls.videoDiagnostics().catch(() => null);
    if (message !== null) showAlert({ title: "Видео по соединениям", message, isAskedFor: true });
  }

  return (
    <View>
      <View style={wide && styles.line}>
        <PressArea accessible={false} tabIndex={-1} onLongPress={() => void showDiagnostics()}>
          <Text
            role="heading"
            maxFontSizeMultiplier={FONT_SCALE_MAX}
            style={[styles.title, { color: colors.text0 }]}
          >
            Групповой звонок
          </Text>
        </PressArea>
        <Subtitle calls={calls} />
        {wide ? sharerLine : null}
      </View>
      {call && phase !== "ended" ? (
        <Text maxFontSizeMultiplier={FONT_SCALE_MAX} style={[styles.note, { color: colors.text1 }]}>
          Не больше {call.maxParticipants} человек и {call.maxVideoParticipants} камер — всё идёт напрямую
          между телефонами
        </Text>
      ) : null}
      {wide ? null : sharerLine}
    </View>
  );
}

/** Apart, so that a second that passes draws nothing else. */
function Subtitle({ calls: { state } }: { calls: GroupCallsValue }) {
  const { colors } = useTheme();
  const { phase, call, joinedAt, error } = state;
  // A hook can't be skipped, so outside an active call it gets null instead of a start time.
  // Joined 725 seconds ago with two people, the line reads "2 человека · 12:05".
  const elapsed = useElapsedLabel(phase === "active" ? joinedAt : null);
  const ended = phase === "ended";
  return (
    <Text
      // A screen reader must not speak each second into the talk.
      accessibilityLiveRegion={ended ? "polite" : "none"}
      style={[styles.subtitle, { color: ended ? colors.text0 : colors.text1 }]}
    >
      {ended ? (error ?? "Звонок завершён") : `${peopleLabel(call?.participants.length ?? 0)} · ${elapsed}`}
    </Text>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", flexWrap: "wrap", alignItems: "baseline", columnGap: 16 },
  title: { fontFamily: fonts.bodyBold, fontSize: 22, lineHeight: 30 },
  subtitle: {
    fontFamily: fonts.bodySemiBold,
    fontSize: 16,
    lineHeight: 23,
    fontVariant: ["tabular-nums"],
  },
  note: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  // Keeps its room, so that nothing moves when somebody shows a screen.
  sharer: { minHeight: 20, fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
});
