/*
 * Draws the card for one step on the way into a conference. The step's kind chooses the layout: a
 * spinner with a line of text, a message with a button to close, or the full invitation for a
 * guest who has yet to sign in. The card keeps no state of its own and hands the presses back
 * through its two callbacks.
 */
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import type { ConferenceInvite } from "../conference-records";
import { conferenceCallLine, conferenceSeatsLine, type ConferenceScreenStep } from "../conference-rules";

import { Card } from "@/shell/ui/card";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { RetryButton } from "@/shell/ui/retry-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  step: ConferenceScreenStep;
  /**
   * Read by the sign-in step alone; the other steps carry all the wording they show, so they can
   * be drawn while this is null.
   */
  invite: ConferenceInvite | null;
  onAccept: () => void;
  onClose: () => void;
};

/** How far somebody has come on the way into a conference. */
export function InvitationCard({ step, invite, onAccept, onClose }: Props) {
  const { colors } = useTheme();
  // The cases cover each kind of step. A kind added to the union needs its own case here, or the
  // function would end without a card to return.
  switch (step.kind) {
    case "loading":
      return <Waiting text="Открываем приглашение…" />;
    // Gives the same component in the same place as loading does, so React keeps the card and its
    // spinner and changes just the text, which the live region can then announce.
    case "enter":
      return <Waiting text={step.note} />;
    // Serves both a failed opening and a refusal, which differ only in the title and text that the
    // step brings. The retry button is labelled for closing here and does not repeat the request.
    case "denied":
      return (
        <Card style={styles.card}>
          <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
            {step.title}
          </Text>
          <Text role="alert" accessibilityLiveRegion="polite" style={[styles.text, { color: colors.text1 }]}>
            {step.text}
          </Text>
          <RetryButton label="Закрыть" onPress={onClose} />
        </Card>
      );
    case "sign-in":
      // The step and the invitation are separate props, so the types can't tell that one comes
      // with the other. The check narrows the invitation, and a null would draw nothing.
      return invite && <Invitation invite={invite} action={step.action} onAccept={onAccept} />;
  }
}

function Waiting({ text }: { text: string }) {
  const { colors } = useTheme();
  return (
    <Card style={[styles.card, styles.waiting]}>
      <ActivityIndicator size="large" color={colors.magenta} />
      <Text
        role="heading"
        accessibilityLiveRegion="polite"
        style={[styles.waitingText, { color: colors.text0 }]}
      >
        {text}
      </Text>
    </Card>
  );
}

/**
 * The invitation can't be null here, as the caller has already ruled that out.
 */
type InvitationProps = Pick<Props, "onAccept"> & { invite: ConferenceInvite; action: string };

function Invitation({ invite, action, onAccept }: InvitationProps) {
  const { colors } = useTheme();
  // The host is known by name alone, so the avatar gets the name as its id too, and namesakes
  // share one. A host that did not fit the schema has been replaced by a default one during
  // parsing.
  const { host } = invite;
  return (
    <Card style={styles.card}>
      <ChatAvatar id={host.name} name={host.name} size={64} round />
      <View style={styles.lines}>
        <Text style={[styles.text, { color: colors.text1 }]}>Вас зовут в конференцию</Text>
        <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
          {invite.title}
        </Text>
        <Text style={[styles.text, { color: colors.text0 }]}>
          <Text style={styles.host}>{host.name}</Text>
          {` · ${conferenceCallLine(invite)}`}
        </Text>
        <Text style={[styles.text, { color: colors.text1 }]}>{conferenceSeatsLine(invite)}</Text>
      </View>
      <PrimaryButton
        label={action}
        hint="Откроет вход, после которого вы окажетесь в конференции"
        onPress={onAccept}
      />
      <Text style={[styles.note, { color: colors.text1 }]}>
        Отдельной регистрации нет: первый вход создаёт аккаунт и сразу возвращает вас в конференцию.
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { width: "100%", maxWidth: 440, alignSelf: "center", paddingVertical: 24, gap: 20 },
  waiting: { alignItems: "center" },
  waitingText: { fontFamily: fonts.bodySemiBold, fontSize: 17, lineHeight: 24, textAlign: "center" },
  lines: { gap: 8 },
  title: { fontFamily: fonts.displayBold, fontSize: 22, lineHeight: 30 },
  text: { fontFamily: fonts.body, fontSize: 16, lineHeight: 24 },
  host: { fontFamily: fonts.bodyBold },
  note: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
