import { Pressable, StyleSheet, type StyleProp, type ViewStyle } from "react-native";

import { ButtonLabel } from "./button-label";
import { pressedStyle, radius, ripple } from "./theme";
import { useTheme } from "./use-theme";

type Props = {
  label: string;
  onPress: () => void;
  /** The action runs: a spinner takes the label's place and presses are ignored. */
  busy?: boolean;
  disabled?: boolean;
  /** The chat's own screens use mint, all others the main accent. */
  tone?: "magenta" | "mint";
  /** What a screen reader says in place of the label. */
  spokenLabel?: string;
  hint?: string;
  style?: StyleProp<ViewStyle>;
};

/** The filled button: the one action that a screen is there for. */
export function PrimaryButton({
  label,
  onPress,
  busy = false,
  disabled = false,
  tone = "magenta",
  spokenLabel = label,
  hint,
  style,
}: Props) {
  const { colors } = useTheme();
  const blocked = busy || disabled;
  const onFill = tone === "mint" ? colors.onMint : colors.onAccent;
  return (
    <Pressable
      role="button"
      aria-label={spokenLabel}
      accessibilityHint={hint}
      aria-busy={busy}
      disabled={blocked}
      onPress={onPress}
      android_ripple={ripple(onFill)}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: colors[tone] },
        style,
        blocked ? (busy ? styles.busy : styles.disabled) : pressedStyle(pressed),
      ]}
    >
      <ButtonLabel label={label} busy={busy} color={onFill} size={15} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 48,
    paddingHorizontal: 20,
    paddingVertical: 12,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  // Dimmed less, so that the spinner is seen.
  busy: { opacity: 0.8 },
  disabled: { opacity: 0.6 },
});
