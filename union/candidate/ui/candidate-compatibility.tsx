import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";

import type { Compatibility } from "../../records";
import { CompatibilityBreakdown } from "../../ui/compatibility-breakdown";
import { ChevronIcon } from "../../ui/icons";

import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** Unfolds what the percent is made of. */
export function CandidateCompatibility({ compatibility }: { compatibility: Compatibility }) {
  const { colors } = useTheme();
  const [open, setOpen] = useState(false);
  const label = `Почему ${compatibility.total}%?`;
  return (
    <View style={styles.frame}>
      <Touchable
        aria-label={label}
        aria-expanded={open}
        onPress={() => setOpen(!open)}
        style={[styles.toggle, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}
      >
        <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
        <ChevronIcon size={18} color={colors.text1} direction={open ? "up" : "down"} />
      </Touchable>
      {open ? <CompatibilityBreakdown compatibility={compatibility} tone="plain" /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { gap: 16 },
  toggle: {
    minHeight: hitTarget,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  label: { flexShrink: 1, fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 21 },
});
