import { StyleSheet, Text, View } from "react-native";

import { lastSeenLabel } from "../last-seen";
import type { UnionCandidate } from "../records";

import { dark, fonts } from "@/shell/ui/theme";
import { useEachMinute } from "@/shell/use-each-minute";

/** When a candidate was last here, laid over the photo. */
export function ActivityLine({ activity, lastSeenAt }: Pick<UnionCandidate, "activity" | "lastSeenAt">) {
  const label = useEachMinute(() => lastSeenLabel(activity, lastSeenAt) ?? "");
  if (label === "") return null;
  return (
    <View style={styles.chip}>
      <View style={[styles.dot, activity === "online" && styles.online]} />
      <Text style={styles.text}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: "row",
    alignItems: "center",
    alignSelf: "flex-start",
    gap: 6,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 999,
    backgroundColor: dark.scrim,
  },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: dark.text2 },
  online: { backgroundColor: dark.cyan },
  text: { flexShrink: 1, color: dark.text0, fontFamily: fonts.bodyMedium, fontSize: 12, lineHeight: 17 },
});
