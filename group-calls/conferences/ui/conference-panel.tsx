/*
 * Shows a conference's link with its state and seats, and the buttons that act on it. A hook
 * supplies the room, the error, the note and the busy flag; the view worked out from the room
 * decides which buttons appear, and their presses go back to the hook. The call button stands
 * apart from this: it uses the group-call context and the navigation directly.
 */
import { useNavigation } from "expo-router";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { useGroupCalls } from "../../group-call-context";
import { conferenceCallCta, conferencePanelView } from "../conference-panel-view";
import type { ConferenceRoom } from "../conference-records";
import { conferenceSeatsLine } from "../conference-rules";
import { useConferencePanel } from "../use-conference-panel";

import { Button } from "@/shell/ui/button";
import { InlineError } from "@/shell/ui/inline-error";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** The state of a conference's link, and everything that is done with it. */
export function ConferencePanel({ conversationId }: { conversationId: string }) {
  const { colors } = useTheme();
  const { room, error, note, busy, share, revoke, rotate } = useConferencePanel(conversationId);

  // Waits only while there is neither a room nor an error. When loading fails without a room, the
  // spinner gives way to the message below.
  if (!room && !error) {
    return (
      <View style={styles.waiting}>
        <ActivityIndicator color={colors.magenta} />
        <Text accessibilityLiveRegion="polite" style={[styles.text, { color: colors.text1 }]}>
          Смотрим, что со ссылкой…
        </Text>
      </View>
    );
  }
  // The room and the outcome are drawn independently, so an error can stand alone or below the
  // room. Without a room the outcome gets no reserved height, as there are no buttons to keep in
  // place.
  return (
    <>
      {room ? (
        <Room room={room} busy={busy} onShare={() => share(room.url)} onRevoke={revoke} onRotate={rotate} />
      ) : null}
      <View style={room && styles.outcome}>
        {error === null ? null : <InlineError message={error} />}
        {note === null ? null : (
          <Text accessibilityLiveRegion="polite" style={[styles.note, { color: colors.success }]}>
            {note}
          </Text>
        )}
      </View>
    </>
  );
}

type RoomProps = {
  room: ConferenceRoom;
  /**
   * Disables sharing, closing and replacing together, so that none of them starts during another.
   * The call button does not heed it.
   */
  busy: boolean;
  onShare: () => void;
  onRevoke: () => void;
  onRotate: () => void;
};

function Room({ room, busy, onShare, onRevoke, onRotate }: RoomProps) {
  const { colors } = useTheme();
  // No time is passed, so the time left is counted from the device's clock during rendering and
  // stays as worded until a later one.
  const view = conferencePanelView(room);
  return (
    <>
      <View style={styles.lines}>
        <Text
          role="heading"
          style={[styles.title, { color: view.tone === "open" ? colors.text0 : colors.text1 }]}
        >
          {view.title}
        </Text>
        {view.hint ? <Text style={[styles.text, { color: colors.text1 }]}>{view.hint}</Text> : null}
        <Text style={[styles.text, { color: colors.text1 }]}>{conferenceSeatsLine(room)}</Text>
      </View>
      {view.showLink ? (
        <Text selectable style={[styles.link, { color: colors.text0, borderColor: colors.glassBorder }]}>
          {room.url}
        </Text>
      ) : null}
      <View style={styles.buttons}>
        {view.showLink ? <PrimaryButton label="Отправить ссылку" disabled={busy} onPress={onShare} /> : null}
        <CallButton room={room} isMain={!view.showLink} />
        {view.showRevoke ? (
          <Button
            label="Закрыть вход"
            spokenLabel="Закрыть вход по ссылке"
            hint="Новых по ссылке не пустят, те, кто уже в комнате, останутся"
            disabled={busy}
            onPress={onRevoke}
          />
        ) : null}
        {view.showRotate ? (
          <Button
            label={view.rotateLabel}
            hint="Прежняя ссылка перестанет работать"
            disabled={busy}
            onPress={onRotate}
          />
        ) : null}
      </View>
    </>
  );
}

/** The call opens a screen of its own, in the place of this one. */
function CallButton({ room, isMain }: { room: ConferenceRoom; isMain: boolean }) {
  const calls = useGroupCalls();
  const navigation = useNavigation();
  // Without group calls in the context there is nothing to join with, so the button is left out.
  // The check has to follow both hooks, because React needs them called in the same order on each
  // render.
  if (!calls) return null;
  const enter = () => {
    // A second press while this screen is already leaving would go back one screen too far and ask
    // for the call again.
    if (!navigation.isFocused()) return;
    // Goes back before the call is asked for. In the other order, going back could close the
    // call's screen instead of this one.
    navigation.goBack();
    void calls.startOrJoin(room.conversationId);
  };
  // While the link is on show, sending it is the main action and the call gets the plain button.
  // Once the entry is closed the call becomes the main one, so there are never two primary
  // buttons.
  const Kind = isMain ? PrimaryButton : Button;
  return <Kind label={conferenceCallCta(room)} onPress={enter} />;
}

const styles = StyleSheet.create({
  waiting: { alignItems: "center", gap: 12, paddingVertical: 32 },
  lines: { gap: 6 },
  title: { fontFamily: fonts.displayBold, fontSize: 20, lineHeight: 28 },
  text: { fontFamily: fonts.body, fontSize: 16, lineHeight: 24 },
  link: {
    padding: 12,
    borderWidth: 1,
    borderRadius: radius.sm,
    fontFamily: fonts.mono,
    fontSize: 14,
    lineHeight: 20,
  },
  buttons: { gap: 10 },
  // Has its room from the start: what comes here must not move the buttons.
  outcome: { minHeight: 44, justifyContent: "center" },
  note: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 22, textAlign: "center" },
});
