/*
 * Draws a card that asks for a new conference and, once there is a room, the buttons, seats and
 * notes that belong to it. The request and its results live in a hook; the row reads them and
 * passes the presses on. Sending the link again goes back through that hook, while opening the
 * room is plain navigation to the chat with the room's conversation id. An error is drawn last and
 * does not depend on a room.
 */
import { router } from "expo-router";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { conferenceActionNote } from "../conference-panel-view";
import { conferenceSeatsLine } from "../conference-rules";
import { useQuickConference } from "../use-quick-conference";

import { CallIcon } from "@/calls/ui/call-icon";
import { ActionButton } from "@/shell/ui/action-button";
import { InlineError } from "@/shell/ui/inline-error";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** A line ends with the first sentence rather than within the second. */
const NOTE = "Ссылка, по которой входят сразу. До\u00a0четырёх\u00a0человек.";

/** Opens a conference by one press and offers its link. */
export function QuickConferenceRow() {
  const { colors } = useTheme();
  // `room` gates the buttons, the seats and the note about copying, so `copied` has no effect
  // without one. `busy` reaches only the card: it blocks another press there, while the buttons of
  // a room on show can still be used.
  const { room, busy, error, copied, open, shareAgain } = useQuickConference();
  // The card's spoken label stays the same while the visible title changes during the wait;
  // `aria-busy` is what tells a screen reader of it.
  return (
    <View style={styles.row}>
      <Touchable
        aria-label="Быстрая конференция"
        accessibilityHint="Заводит комнату и предлагает отправить ссылку на неё"
        aria-busy={busy}
        disabled={busy}
        onPress={open}
        style={[styles.card, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}
      >
        <View style={[styles.mark, { backgroundColor: colors.bg2 }]}>
          {busy ? (
            <ActivityIndicator color={colors.magenta} />
          ) : (
            <CallIcon name="link" color={colors.magenta} />
          )}
        </View>
        <View style={styles.texts}>
          <Text style={[styles.title, { color: colors.text0 }]}>
            {busy ? "Открываем комнату…" : "Быстрая конференция"}
          </Text>
          <Text style={[styles.note, { color: colors.text1 }]}>{NOTE}</Text>
        </View>
      </Touchable>
      {room ? (
        <>
          <View style={styles.buttons}>
            <ActionButton
              label="Отправить ссылку"
              spokenLabel="Отправить ссылку ещё раз"
              onPress={shareAgain}
              style={styles.button}
            />
            <ActionButton
              label="Открыть комнату"
              spokenLabel="Открыть комнату конференции"
              onPress={() => router.navigate({ pathname: "/chat/[id]", params: { id: room.conversationId } })}
              style={styles.button}
            />
          </View>
          <Text style={[styles.note, { color: colors.text1 }]}>{conferenceSeatsLine(room)}</Text>
          {copied ? (
            <Text accessibilityLiveRegion="polite" style={[styles.note, { color: colors.success }]}>
              {conferenceActionNote("copied")}
            </Text>
          ) : null}
        </>
      ) : null}
      {error === null ? null : <InlineError message={error} />}
    </View>
  );
}

/**
 * The zero basis with equal growth gives both buttons the same width whatever the length of their
 * labels; with an automatic basis the longer label would take more. The mark has a fixed size, so
 * changing its icon for the spinner does not shift the text, and `flex: 1` keeps the text within
 * the width left beside it.
 */
const styles = StyleSheet.create({
  row: { gap: 10 },
  card: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    padding: 12,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  mark: {
    width: hitTarget,
    height: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.sm,
  },
  texts: { flex: 1, gap: 2 },
  title: { fontFamily: fonts.bodySemiBold, fontSize: 16, lineHeight: 22 },
  note: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  buttons: { flexDirection: "row", gap: 10 },
  button: { flexGrow: 1, flexBasis: 0 },
});
