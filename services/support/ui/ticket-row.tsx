import { router } from "expo-router";
import { StyleSheet, Text, useWindowDimensions, View } from "react-native";

import type { SupportTicket } from "../support-api";
import { describeTicketRow } from "../support-tickets";

import { fonts, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** With less than that beside it, the status stands below. */
const TITLE_ROOM = 140;

/** One of the member's tickets, read out as a whole. */
export function TicketRow({ ticket }: { ticket: SupportTicket }) {
  const { colors } = useTheme();
  const { fontScale } = useWindowDimensions();
  const { title, status, details, awaitsUser, accessibilityLabel } = describeTicketRow(ticket);
  return (
    <Touchable
      aria-label={accessibilityLabel}
      onPress={() => router.navigate({ pathname: "/support/[id]", params: { id: ticket.id } })}
      style={[
        styles.card,
        { backgroundColor: colors.glass, borderColor: awaitsUser ? colors.magenta : colors.glassBorder },
      ]}
    >
      <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.content}>
        <View style={styles.top}>
          <Text
            numberOfLines={2}
            style={[styles.title, { flexBasis: TITLE_ROOM * fontScale, color: colors.text0 }]}
          >
            {title}
          </Text>
          <Text style={[styles.status, { color: colors.text1 }]}>{status}</Text>
        </View>
        <Text style={[styles.details, { color: colors.text1 }]}>{details}</Text>
        {awaitsUser ? (
          <Text style={[styles.awaited, { color: colors.magenta }]}>Поддержка ответила — ждёт вас</Text>
        ) : null}
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: { padding: 16, borderWidth: 1, borderRadius: radius.md, overflow: "hidden" },
  content: { gap: 6 },
  top: { flexDirection: "row", flexWrap: "wrap", columnGap: 12 },
  title: { flexGrow: 1, flexShrink: 1, fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 21 },
  status: { fontFamily: fonts.bodySemiBold, fontSize: 12, lineHeight: 21 },
  details: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  awaited: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
});
