import { StyleSheet, Text, View } from "react-native";

import type { SupportThread, SupportTicketMessage } from "../support-api";
import { describeTicket, formatTicketTime, isFromSupport, messageAuthor } from "../support-tickets";

import { Card } from "@/shell/ui/card";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** What the ticket is about. */
export function TicketSummary({ ticket }: { ticket: SupportThread }) {
  const { colors } = useTheme();
  return (
    <Card style={styles.card}>
      <Text selectable role="heading" style={[styles.subject, { color: colors.text0 }]}>
        {ticket.subject}
      </Text>
      <Text style={[styles.note, { color: colors.text1 }]}>{describeTicket(ticket)}</Text>
      {ticket.firstResponseAt === null ? (
        <Text style={[styles.note, { color: colors.text1 }]}>
          Поддержка ещё не ответила. Ответ придёт сюда и уведомлением.
        </Text>
      ) : null}
    </Card>
  );
}

export function TicketMessages({ messages }: { messages: readonly SupportTicketMessage[] }) {
  return messages.map((message) => (
    <RowBoundary key={message.id} of={message}>
      <TicketMessage message={message} />
    </RowBoundary>
  ));
}

function TicketMessage({ message }: { message: SupportTicketMessage }) {
  const { colors } = useTheme();
  const author = messageAuthor(message);
  const time = formatTicketTime(message.createdAt);
  return (
    <Card
      accessible
      role="group"
      aria-label={`${author}, ${time}: ${message.body}`}
      style={[
        styles.card,
        isFromSupport(message) ? { borderColor: colors.cyan } : { backgroundColor: colors.bg2 },
      ]}
    >
      <View style={styles.top}>
        <Text numberOfLines={1} style={[styles.author, { color: colors.text0 }]}>
          {author}
        </Text>
        <Text style={[styles.time, { color: colors.text1 }]}>{time}</Text>
      </View>
      <Text selectable style={[styles.body, { color: colors.text0 }]}>
        {message.body}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 6 },
  subject: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  note: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  top: { flexDirection: "row", gap: 12 },
  author: { flex: 1, fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
  time: { fontFamily: fonts.body, fontSize: 12, lineHeight: 18 },
  body: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
