import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import { dark, fonts } from "@/shell/ui/theme";

/** A short fact laid over a photo. */
export function FactPill({ icon, children }: { icon?: ReactNode; children: string }) {
  return (
    <View style={styles.pill}>
      {icon}
      <Text numberOfLines={1} style={styles.text}>
        {children}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: "row",
    alignItems: "center",
    alignSelf: "flex-start",
    gap: 6,
    maxWidth: "100%",
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 999,
    backgroundColor: dark.scrim,
  },
  text: { flexShrink: 1, color: dark.text0, fontFamily: fonts.bodyMedium, fontSize: 12, lineHeight: 17 },
});
