import { StyleSheet, type StyleProp, type ViewStyle } from "react-native";

import { ButtonLabel } from "./button-label";
import { hitTarget, radius, type ThemeColors } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

export type ButtonPalette = { text: string; border: string; fill?: string };

export function neutralPalette({ text0, glassBorder }: ThemeColors): ButtonPalette {
  return { text: text0, border: glassBorder };
}

export type ButtonProps = {
  label: string;
  /** What a screen reader says in place of the label. */
  spokenLabel?: string;
  hint?: string;
  onPress: () => void;
  /** The action runs: a spinner takes the label's place and presses are ignored. */
  busy?: boolean;
  /** Whether the spinner shows while busy. Without it the label says what runs. */
  spins?: boolean;
  disabled?: boolean;
  /** Of no use now: a screen reader takes it for disabled, but a press still tells why. */
  spent?: boolean;
  style?: StyleProp<ViewStyle>;
  /** A link leads out of the app. */
  role?: "button" | "link";
};

type Props = ButtonProps & {
  /** The neutral one by default. */
  palette?: ButtonPalette;
  fontSize?: number;
  /** For a button that unfolds something. */
  expanded?: boolean;
};

/** A label in a frame. What it is for decides which of its kinds a screen takes: retry, primary, action, dialog. */
export function Button({
  label,
  spokenLabel = label,
  hint,
  onPress,
  busy = false,
  disabled = false,
  spent = false,
  style,
  palette,
  fontSize,
  spins = busy,
  expanded,
  role = "button",
}: Props) {
  const { colors } = useTheme();
  const { text, border, fill } = palette ?? neutralPalette(colors);
  return (
    <Touchable
      role={role}
      aria-label={spokenLabel}
      accessibilityHint={hint}
      aria-busy={busy}
      aria-expanded={expanded}
      aria-disabled={spent || undefined}
      disabled={busy || disabled || (spent ? undefined : false)}
      onPress={onPress}
      rippleColor={fill ? text : border}
      style={[
        styles.button,
        { borderColor: border, backgroundColor: fill },
        style,
        disabled && styles.disabled,
      ]}
    >
      <ButtonLabel label={label} busy={spins} color={text} size={fontSize} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: hitTarget,
    paddingHorizontal: 14,
    paddingVertical: 10,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  disabled: { opacity: 0.6 },
});
