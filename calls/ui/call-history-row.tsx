import { useRouter } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import { callCompanion, callDirection, callSummaryLine, isMissedCall } from "../call-history";
import type { PastCall } from "../call-records";

import { brokenAtDots } from "@/shell/text/line-breaks";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { confirmTap } from "@/shell/ui/haptics";
import { RoundButton } from "@/shell/ui/round-button";
import { TabIcon } from "@/shell/ui/tab-icon";
import { fonts } from "@/shell/ui/theme";
import { useNameLines } from "@/shell/ui/use-name-lines";
import { useTheme } from "@/shell/ui/use-theme";
import { useEachMinute } from "@/shell/use-each-minute";

/** A call that was, and the way to call again: from the conversation of the two. */
export function CallHistoryRow({ call, selfId }: { call: PastCall; selfId: string }) {
  const { colors } = useTheme();
  const nameLines = useNameLines();
  const router = useRouter();
  const { id, name, avatarUrl } = callCompanion(call, selfId);
  const summary = useEachMinute(() => callSummaryLine(call, selfId));
  const missed = isMissedCall(call.status) && callDirection(call, selfId) === "incoming";
  return (
    <View style={styles.row}>
      <ChatAvatar id={id} name={name} uri={avatarUrl} size={48} />
      <View style={styles.texts}>
        <Text
          numberOfLines={nameLines}
          style={[styles.name, { color: missed ? colors.magenta : colors.text0 }]}
        >
          {name}
        </Text>
        <Text style={[styles.summary, { color: colors.text1 }]}>{brokenAtDots(summary)}</Text>
      </View>
      <RoundButton
        aria-label={`Перезвонить ${name}`}
        onPress={() => {
          confirmTap();
          router.push({ pathname: "/chat/[id]", params: { id: call.conversationId } });
        }}
      >
        <TabIcon name="calls" color={colors.text0} size={20} />
      </RoundButton>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 72, flexDirection: "row", alignItems: "center", gap: 12, paddingVertical: 10 },
  texts: { flex: 1, gap: 2 },
  name: { fontFamily: fonts.bodySemiBold, fontSize: 16, lineHeight: 22 },
  summary: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
