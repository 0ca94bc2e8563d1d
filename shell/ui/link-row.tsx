import { StyleSheet, Text } from "react-native";

import { fonts, hitTarget, radius } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

type Props = { label: string; hint?: string; onPress: () => void };

/** A row that leads to another screen. */
export function LinkRow({ label, hint, onPress }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={label}
      accessibilityHint={hint}
      onPress={onPress}
      style={[styles.row, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}
    >
      <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
      <Text style={[styles.chevron, { color: colors.text1 }]}>›</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: hitTarget + 8,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  label: { flex: 1, fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 20 },
  chevron: { fontFamily: fonts.body, fontSize: 22, lineHeight: 26 },
});
