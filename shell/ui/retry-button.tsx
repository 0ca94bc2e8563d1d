import { Pressable, StyleSheet } from "react-native";

import { ButtonLabel } from "./button-label";
import { hitTarget, pressedStyle, radius, ripple } from "./theme";
import { useTheme } from "./use-theme";

type Props = { onPress: () => void; busy?: boolean; disabled?: boolean; label?: string };

/** The bordered secondary button: under an error it repeats the load. */
export function RetryButton({ onPress, busy = false, disabled = false, label = "Повторить" }: Props) {
  const { colors } = useTheme();
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={busy}
      disabled={busy || disabled}
      onPress={onPress}
      android_ripple={ripple(colors.glassBorder)}
      style={({ pressed }) => [
        styles.button,
        { borderColor: colors.glassBorder },
        disabled ? styles.disabled : pressedStyle(pressed),
      ]}
    >
      <ButtonLabel label={label} busy={busy} color={colors.text0} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: hitTarget,
    paddingHorizontal: 20,
    paddingVertical: 10,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  disabled: { opacity: 0.6 },
});
