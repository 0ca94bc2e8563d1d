import { Pressable, StyleSheet, Text, View } from "react-native";

import { fonts, hitTarget, pressedStyle, radius, ripple } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { label: string; checked: boolean; onChange: (next: boolean) => void; disabled?: boolean };

export function CheckRow({ label, checked, onChange, disabled = false }: Props) {
  const { colors } = useTheme();
  return (
    <Pressable
      role="checkbox"
      aria-label={label}
      aria-checked={checked}
      disabled={disabled}
      onPress={() => onChange(!checked)}
      android_ripple={ripple(colors.glassBorder)}
      style={({ pressed }) => [
        styles.row,
        { borderColor: checked ? colors.magenta : colors.glassBorder },
        disabled ? styles.disabled : pressedStyle(pressed),
      ]}
    >
      <View
        style={[
          styles.box,
          checked
            ? { backgroundColor: colors.magenta, borderColor: colors.magenta }
            : { borderColor: colors.glassBorder },
        ]}
      >
        {checked ? (
          <Text allowFontScaling={false} style={[styles.tick, { color: colors.onAccent }]}>
            ✓
          </Text>
        ) : null}
      </View>
      <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
    </Pressable>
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
  box: {
    width: 24,
    height: 24,
    borderWidth: 1.5,
    borderRadius: 6,
    alignItems: "center",
    justifyContent: "center",
  },
  tick: { fontFamily: fonts.bodyBold, fontSize: 15, lineHeight: 20 },
  label: { flex: 1, fontFamily: fonts.bodyMedium, fontSize: 16, lineHeight: 22 },
});
