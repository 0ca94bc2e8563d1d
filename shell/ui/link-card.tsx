import type { ReactNode } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { fonts, hitTarget, radius } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

type Props = {
  label: string;
  hint?: string;
  onPress: () => void;
  /** For a row that looks for something instead of leading away: it is looking. */
  busy?: boolean;
  children: ReactNode;
};

/** A card that leads to another screen as a whole. */
export function LinkCard({ label, hint, onPress, busy, children }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={label}
      accessibilityHint={hint}
      aria-busy={busy}
      disabled={busy}
      onPress={onPress}
      style={[styles.card, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}
    >
      <View style={styles.content}>{children}</View>
      {busy ? (
        <ActivityIndicator color={colors.magenta} />
      ) : (
        <Text style={[styles.chevron, { color: colors.text1 }]}>›</Text>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: hitTarget + 8,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  content: { flex: 1 },
  chevron: { fontFamily: fonts.body, fontSize: 22, lineHeight: 26 },
});
