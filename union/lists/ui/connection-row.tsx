import { StyleSheet, Text, View } from "react-native";

import { smallPhotoOf } from "../../cover-photo";
import type { ConnectionRequest, RequestAnswer } from "../../records";
import { UnionButton } from "../../ui/union-button";
import { CONNECTION_STATUS_LABELS, latestTime, placeLine, shortDate } from "../connection-lists";
import type { ConnectionAction } from "../use-connections";
import { PersonLine } from "./person-line";

import { Card } from "@/shell/ui/card";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  request: ConnectionRequest;
  /** Which of its own actions runs. */
  busy: ConnectionAction | null;
  /** Any action runs, this one's or another's. */
  locked: boolean;
  onOpen: () => void;
  onRespond: (answer: RequestAnswer) => void;
  onWrite: () => void;
};

export function ConnectionRow({ request, busy, locked, onOpen, onRespond, onWrite }: Props) {
  const { colors } = useTheme();
  const { user, status, direction, message } = request;
  const statusLabel = CONNECTION_STATUS_LABELS[status];
  return (
    <Card style={styles.card}>
      <PersonLine
        id={user.id}
        name={user.name}
        photo={smallPhotoOf(user)}
        avatarSize={48}
        verified={user.isVerifiedDevotee}
        lines={[placeLine(user), `${statusLabel} · ${shortDate(latestTime(request))}`]}
        link={{ label: `${user.name}, ${statusLabel}. Открыть анкету`, open: onOpen }}
      />
      {message ? (
        <Text style={[styles.message, { color: colors.text0, backgroundColor: colors.bg2 }]}>{message}</Text>
      ) : null}
      {status === "pending" && direction === "incoming" ? (
        <View style={styles.buttons}>
          <UnionButton
            grow
            kind="secondary"
            label="Отклонить"
            accessibilityLabel={`Отклонить запрос от ${user.name}`}
            busy={busy === "decline"}
            disabled={locked}
            onPress={() => onRespond("decline")}
          />
          <UnionButton
            grow
            label="Принять"
            accessibilityLabel={`Принять запрос от ${user.name}`}
            busy={busy === "accept"}
            disabled={locked}
            onPress={() => onRespond("accept")}
          />
        </View>
      ) : null}
      {status === "accepted" ? (
        <UnionButton
          label="Открыть чат"
          accessibilityLabel={`Написать ${user.name}`}
          busy={busy === "write"}
          disabled={locked}
          onPress={onWrite}
        />
      ) : null}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12 },
  message: {
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderRadius: radius.sm,
    overflow: "hidden",
    fontFamily: fonts.body,
    fontSize: 14,
    lineHeight: 20,
  },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
