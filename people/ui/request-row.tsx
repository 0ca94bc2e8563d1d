/*
 * Shows a contact request as a card: who it concerns, the message, the status with the time of the
 * answer, contacts if there are any, and the buttons that fit its state. The row holds no request
 * state of its own; the action under way and the error come in as props, and presses go back to
 * the parent with the whole request. The header is the exception, as it opens the person's page
 * through the router itself.
 */
import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import type { RequestAction } from "../contact-request-lists";
import { canCancel, canRespond, canWrite, CONTACTS_REQUEST_STATUS_LABELS } from "../contact-requests";
import type { ContactRequest } from "../people-api";
import { PeopleDetails } from "./people-details";

import { useChatStamp } from "@/chat/use-chat-stamp";
import { ActionButton } from "@/shell/ui/action-button";
import { Card } from "@/shell/ui/card";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { InlineError } from "@/shell/ui/inline-error";
import { fonts, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useNameLines } from "@/shell/ui/use-name-lines";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  request: ContactRequest;
  /**
   * The action under way for this row, or null when there is none. It is compared below with
   * "accept", "decline", "cancel" and "write".
   */
  busyAction: RequestAction | null;
  error: string | null;
  /**
   * One callback serves both answers: true accepts, false declines.
   */
  onRespond: (request: ContactRequest, accept: boolean) => void;
  onCancel: (request: ContactRequest) => void;
  onWrite: (request: ContactRequest) => void;
};

/** One contact request and all that can be done with it. */
export function RequestRow({ request, error, ...actions }: Props) {
  const { colors } = useTheme();
  const { message, status, respondedAt, contacts } = request;
  // An empty stamp is filtered out below, so the dot appears only between two parts: the status
  // label alone, or the label, " · " and the time.
  const answered = useChatStamp(respondedAt);
  return (
    <Card style={styles.card}>
      <Header request={request} />
      {message ? (
        <Text selectable style={[styles.message, { color: colors.text0, borderColor: colors.glassBorder }]}>
          {message}
        </Text>
      ) : null}
      <Text style={[styles.status, { color: colors.text1 }]}>
        {[CONTACTS_REQUEST_STATUS_LABELS[status], answered].filter(Boolean).join(" · ")}
      </Text>
      {contacts ? <PeopleDetails contacts={contacts} /> : null}
      {error === null ? null : <InlineError message={error} />}
      <Actions request={request} {...actions} />
    </Card>
  );
}

/**
 * Shows the other party and when the request was made. The time stands outside the pressable part,
 * so it is neither covered by the button's spoken label nor opens the page.
 */
function Header({ request: { user, createdAt } }: Pick<Props, "request">) {
  const { colors } = useTheme();
  const nameLines = useNameLines();
  // Separate from the stamp in `RequestRow`, which tells when the answer came.
  const asked = useChatStamp(createdAt);
  const { userId, name, avatarUrl } = user;
  // A headline "Cook" and a city "Moscow" give "Cook · Moscow". With one of them missing the other
  // stands without a dot, and with neither the line isn't drawn.
  const about = [user.headline, user.city].filter(Boolean).join(" · ");
  return (
    <View style={styles.header}>
      <Touchable
        aria-label={`Открыть карточку ${name}`}
        onPress={() => router.navigate({ pathname: "/people/[id]", params: { id: userId } })}
        style={styles.person}
      >
        <ChatAvatar id={userId} name={name} uri={avatarUrl} size={44} />
        <View style={styles.lines}>
          <Text numberOfLines={nameLines} style={[styles.name, { color: colors.text0 }]}>
            {name}
          </Text>
          {about ? (
            <Text numberOfLines={nameLines} style={[styles.about, { color: colors.text1 }]}>
              {about}
            </Text>
          ) : null}
        </View>
      </Touchable>
      <Text style={[styles.time, { color: colors.text1 }]}>{asked}</Text>
    </View>
  );
}

/**
 * Chooses the buttons by asking the rules in turn: respond, then cancel, then write. The first
 * that holds wins, so the order matters if two could hold at once, and a request that passes none
 * gets no buttons.
 */
function Actions({ request, busyAction, onRespond, onCancel, onWrite }: Omit<Props, "error">) {
  const { name } = request.user;
  // `busy` goes to each button shown, `running` only to the one whose action is under way. While a
  // request is being declined, both answer buttons are busy, but only the second is running.
  const busy = busyAction !== null;
  if (canRespond(request)) {
    return (
      <View style={styles.buttons}>
        <ActionButton
          label="Принять"
          spokenLabel={`Принять запрос контакта от ${name}`}
          tone="filled"
          busy={busy}
          running={busyAction === "accept"}
          onPress={() => onRespond(request, true)}
          style={styles.half}
        />
        <ActionButton
          label="Отклонить"
          spokenLabel={`Отклонить запрос контакта от ${name}`}
          busy={busy}
          running={busyAction === "decline"}
          onPress={() => onRespond(request, false)}
          style={styles.half}
        />
      </View>
    );
  }
  // Reached only when the member can't respond to the request.
  if (canCancel(request)) {
    return (
      <ActionButton
        label="Отозвать"
        spokenLabel={`Отозвать запрос контакта к ${name}`}
        busy={busy}
        running={busyAction === "cancel"}
        onPress={() => onCancel(request)}
        style={styles.single}
      />
    );
  }
  // The last rule, so its failure leaves the card without a button.
  return canWrite(request) ? (
    <ActionButton
      label="Написать"
      spokenLabel={`Написать ${name}`}
      tone="accent"
      busy={busy}
      running={busyAction === "write"}
      onPress={() => onWrite(request)}
      style={styles.single}
    />
  ) : null;
}

/**
 * A zero `flexBasis` with equal growth makes the two answer buttons the same width, however long
 * their labels are. `tabular-nums` gives the digits of the time one width, so times line up from
 * row to row.
 */
const styles = StyleSheet.create({
  card: { gap: 12 },
  header: { flexDirection: "row", gap: 12 },
  person: { flex: 1, minHeight: 44, flexDirection: "row", alignItems: "center", gap: 12 },
  lines: { flex: 1, gap: 2 },
  name: { textAlign: "left", fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 21 },
  about: { textAlign: "left", fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  time: { fontFamily: fonts.body, fontSize: 13, lineHeight: 21, fontVariant: ["tabular-nums"] },
  message: {
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: radius.sm,
    fontFamily: fonts.body,
    fontSize: 15,
    lineHeight: 22,
  },
  status: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
  buttons: { flexDirection: "row", gap: 10 },
  half: { flexGrow: 1, flexBasis: 0 },
  single: { alignSelf: "flex-start" },
});
