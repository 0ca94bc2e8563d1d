import { StyleSheet, Text } from "react-native";

import { CheckMark } from "./check-mark";
import { fonts, hitTarget, radius } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

type Props = { label: string; checked: boolean; onChange: (next: boolean) => void; disabled?: boolean };

export function CheckRow({ label, checked, onChange, disabled = false }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      role="checkbox"
      aria-label={label}
      aria-checked={checked}
      disabled={disabled}
      onPress={() => onChange(!checked)}
      style={[
        styles.row,
        { borderColor: checked ? colors.magenta : colors.glassBorder },
        disabled && styles.disabled,
      ]}
    >
      <CheckMark checked={checked} outline={colors.text2} />
      <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: hitTarget + 4,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  disabled: { opacity: 0.6 },
  label: { flex: 1, fontFamily: fonts.bodyMedium, fontSize: 16, lineHeight: 22 },
});
