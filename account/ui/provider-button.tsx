import { StyleSheet, Text, View } from "react-native";

import { ButtonLabel } from "@/shell/ui/button-label";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  /** The letter in the circle. */
  mark: string;
  label: string;
  busy: boolean;
  disabled: boolean;
  onPress: () => void;
};

export function ProviderButton({ mark, label, busy, disabled, onPress }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={label}
      aria-busy={busy}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.button,
        { backgroundColor: colors.glass, borderColor: colors.glassBorder },
        disabled && !busy && styles.dimmed,
      ]}
    >
      <View style={[styles.mark, { backgroundColor: colors.violet }]}>
        <Text allowFontScaling={false} style={[styles.letter, { color: colors.onAccent }]}>
          {mark}
        </Text>
      </View>
      <View style={styles.label}>
        <ButtonLabel label={label} busy={busy} color={colors.text0} size={17} />
      </View>
    </Touchable>
  );
}

const MARK_SIZE = 36;

const styles = StyleSheet.create({
  button: {
    minHeight: hitTarget + 16,
    flexDirection: "row",
    alignItems: "center",
    gap: 14,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  dimmed: { opacity: 0.6 },
  mark: {
    width: MARK_SIZE,
    height: MARK_SIZE,
    borderRadius: MARK_SIZE / 2,
    alignItems: "center",
    justifyContent: "center",
  },
  letter: { fontFamily: fonts.bodyBold, fontSize: 18, lineHeight: 24 },
  label: { flex: 1, alignItems: "flex-start" },
});
