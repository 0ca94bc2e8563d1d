/*
 * Shows a request to write, with buttons to accept or decline it. A request that the rules call
 * hidden starts as a card without name or message, and one press turns it into the full card.
 * Showing it is a matter of this card alone: nothing is sent or stored. The answers go to the
 * caller, who tells through busyAction which one is on its way.
 */
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";

import { requestPreview, startsHidden } from "../chat-requests";
import type { ChatRequest } from "../records";
import type { RequestAnswer } from "../use-chat-requests";
import { useChatStamp } from "../use-chat-stamp";

import { ActionButton } from "@/shell/ui/action-button";
import { Card } from "@/shell/ui/card";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { fonts } from "@/shell/ui/theme";
import { useNameLines } from "@/shell/ui/use-name-lines";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  request: ChatRequest;
  /**
   * The answer being sent, or null when none is.
   */
  busyAction: RequestAnswer | null;
  onAccept: (request: ChatRequest) => void;
  onDecline: (request: ChatRequest) => void;
};

/** A stranger's first message. One from a profile of little trust shows only when asked for. */
export function RequestCard({ request, busyAction, onAccept, onDecline }: Props) {
  const { colors } = useTheme();
  const nameLines = useNameLines();
  const asked = useChatStamp(request.createdAt);
  // The rule is asked once, when the card mounts, so a later change to the request doesn't hide
  // what was already shown. A list needs a key for each request, or a card used again would carry
  // this state over to another stranger.
  const [hidden, setHidden] = useState(() => startsHidden(request));
  // Must stay below the hooks: React needs the same ones on each render, and this return ends the
  // render early. Only this full card has the answers, so a hidden request has to be shown before
  // it can be accepted or declined.
  if (hidden) {
    return (
      <Card style={[styles.card, styles.hidden, { borderColor: colors.text2 }]}>
        <View style={styles.header}>
          <View style={styles.lines}>
            <Text style={[styles.name, { color: colors.text0 }]}>Скрытый запрос</Text>
            <Text style={[styles.note, { color: colors.text1 }]}>Профиль без фото и без общин</Text>
          </View>
          <ActionButton
            label="Показать"
            hint="Показывает имя и первое сообщение"
            onPress={() => setHidden(false)}
          />
        </View>
      </Card>
    );
  }

  const { from } = request;
  // May be empty, and then the card goes without the message.
  const preview = requestPreview(request);
  // Goes to both buttons, while running goes to one: with "accept" on its way both are busy, and
  // only the first is running.
  const busy = busyAction !== null;
  return (
    <Card style={styles.card}>
      <View style={styles.header}>
        <ChatAvatar id={from.id} name={from.name} uri={from.avatarUrl} size={44} />
        <View style={styles.lines}>
          <Text numberOfLines={nameLines} style={[styles.name, { color: colors.text0 }]}>
            {from.name}
          </Text>
          <Text style={[styles.note, { color: colors.text1 }]}>Хочет написать вам</Text>
        </View>
        <Text style={[styles.time, { color: colors.text1 }]}>{asked}</Text>
      </View>
      {preview ? (
        <Text selectable style={[styles.message, { color: colors.text0 }]}>
          {preview}
        </Text>
      ) : null}
      <View style={styles.buttons}>
        <ActionButton
          label="Принять"
          spokenLabel={`Принять запрос от ${from.name}`}
          tone="filled"
          busy={busy}
          running={busyAction === "accept"}
          onPress={() => onAccept(request)}
          style={styles.button}
        />
        <ActionButton
          label="Отклонить"
          spokenLabel={`Отклонить запрос от ${from.name}`}
          busy={busy}
          running={busyAction === "decline"}
          onPress={() => onDecline(request)}
          style={styles.button}
        />
      </View>
    </Card>
  );
}

/**
 * A flexBasis of 0 with equal growth makes the two buttons equally wide, whatever the length of
 * their words.
 */
const styles = StyleSheet.create({
  card: { gap: 14 },
  hidden: { borderStyle: "dashed", backgroundColor: "transparent" },
  header: { flexDirection: "row", alignItems: "center", gap: 12 },
  lines: { flex: 1, gap: 2 },
  name: { textAlign: "left", fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 21 },
  note: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  time: { alignSelf: "flex-start", fontFamily: fonts.body, fontSize: 13, lineHeight: 21 },
  message: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
  buttons: { flexDirection: "row", gap: 10 },
  button: { flexGrow: 1, flexBasis: 0 },
});
