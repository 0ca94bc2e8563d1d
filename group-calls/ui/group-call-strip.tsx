/*
 * Shows a bar with a title and a button for the call of one conversation, or nothing when there is
 * none to tell of. `conversationCallStrip` weighs the member's own call against the one known for
 * the conversation and returns the texts and the kind. The kind then decides whether a press opens
 * the call's screen or joins.
 */
import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import { useGroupCalls } from "../group-call-context";
import { conversationCallStrip } from "../group-call-view";
import { JoinButton } from "./join-button";

import { brokenAtDots } from "@/shell/text/line-breaks";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Tells of the group call that runs in a conversation, above its messages. */
export function GroupCallStrip({ conversationId }: { conversationId: string }) {
  const { colors } = useTheme();
  const calls = useGroupCalls();
  // Stands after the hooks, which must run in the same order on each render. Without a calls
  // context there is no bar.
  if (!calls) return null;
  const { phase, call } = calls.state;
  // The own call counts only while it is active; in any other phase null goes in, even if the
  // state still holds a call. The phase is passed as well, for the helper to judge by.
  const strip = conversationCallStrip(
    conversationId,
    phase === "active" ? call : null,
    calls.callInConversation(conversationId),
    calls.selfId,
    phase,
  );
  if (!strip) return null;
  const { kind, callId, title, action, blocked } = strip;
  return (
    <View style={[styles.strip, { backgroundColor: colors.bg1, borderColor: colors.glassBorder }]}>
      <View aria-hidden style={[styles.dot, { backgroundColor: colors.mint }]} />
      <Text accessibilityLiveRegion="polite" style={[styles.title, { color: colors.text0 }]}>
        {brokenAtDots(title)}
      </Text>
      <JoinButton
        label={action}
        blocked={blocked}
        onPress={() => {
          // The member is already in their own call, so its screen is only opened again. Every
          // other kind has to join first, and the bar doesn't wait for that.
          if (kind === "own") router.navigate({ pathname: "/group-call/[id]", params: { id: callId } });
          else void calls.join(callId);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: "row",
    // With large type the button stands below.
    flexWrap: "wrap",
    alignItems: "center",
    justifyContent: "flex-end",
    gap: 10,
    paddingVertical: 6,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
  },
  dot: { width: 9, height: 9, borderRadius: 5 },
  title: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 100,
    fontFamily: fonts.bodyMedium,
    fontSize: 15,
    lineHeight: 21,
    fontVariant: ["tabular-nums"],
  },
});
