/*
 * Draws a chat message about a group call as a card with a title, a detail line and, where there
 * is something to do, a button. The attachment is combined with what the calls context knows at
 * this moment, and `groupCallCardView` turns both into the texts, the live mark and the action.
 * The press then either joins the call or opens the screen of one.
 */
import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import { groupCallCardView } from "../group-call-card";
import { useGroupCalls } from "../group-call-context";
import { JoinButton } from "./join-button";

import type { ChatAttachment } from "@/chat/records";
import { brokenAtDots } from "@/shell/text/line-breaks";
import { TabIcon } from "@/shell/ui/tab-icon";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { attachment: ChatAttachment; conversationId: string };

/** The message that tells of a group call, and leads into it while it runs. */
export function GroupCallMessageCard({ attachment, conversationId }: Props) {
  const { colors } = useTheme();
  const calls = useGroupCalls();
  // Without a calls context the fallbacks describe a member who is in no call, so the card can
  // still be drawn from its attachment. The member's own call is handed over only while it is
  // active, since the state may keep a call that has ended.
  const { title, detail, live, action } = groupCallCardView(attachment, {
    live: calls?.callInConversation(conversationId) ?? null,
    own: calls?.state.phase === "active" ? calls.state.call : null,
    selfId: calls?.selfId ?? "",
    phase: calls?.state.phase ?? "idle",
  });
  // The button needs this id for both of its ways. An attachment without one gives a card that
  // only informs, even if the view offers an action.
  const callId = attachment.sourceId;
  return (
    <View style={[styles.card, { backgroundColor: colors.bg1, borderColor: colors.glassBorder }]}>
      <View style={styles.row}>
        <View aria-hidden style={[styles.icon, { backgroundColor: colors.bg2 }]}>
          <TabIcon name="people" color={live ? colors.cyan : colors.text1} size={22} />
          {live ? (
            <View style={[styles.dot, { backgroundColor: colors.mint, borderColor: colors.bg1 }]} />
          ) : null}
        </View>
        <View style={styles.texts}>
          <Text style={[styles.title, { color: colors.text0 }]}>{title}</Text>
          <Text style={[styles.detail, { color: colors.text1 }]}>
            {brokenAtDots(detail ? `Групповой звонок · ${detail}` : "Групповой звонок")}
          </Text>
        </View>
      </View>
      {calls && callId && action ? (
        <JoinButton
          label={action.label}
          blocked={action.blocked}
          onPress={() => {
            // Only "join" enters the call. Any other kind just opens the route of that call and
            // asks `calls` for nothing. The join isn't awaited, so the card doesn't wait for its
            // outcome.
            if (action.kind === "join") void calls.join(callId);
            else router.navigate({ pathname: "/group-call/[id]", params: { id: callId } });
          }}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { minWidth: 220, maxWidth: "100%", gap: 12, padding: 12, borderWidth: 1, borderRadius: radius.sm },
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  icon: { width: 40, height: 40, alignItems: "center", justifyContent: "center", borderRadius: radius.sm },
  dot: {
    position: "absolute",
    top: -3,
    right: -3,
    width: 12,
    height: 12,
    borderWidth: 2,
    borderRadius: 6,
  },
  texts: { flexShrink: 1 },
  title: { fontFamily: fonts.bodyBold, fontSize: 15, lineHeight: 21 },
  detail: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18, fontVariant: ["tabular-nums"] },
});
