import { Pressable, StyleSheet, type StyleProp, type ViewStyle } from "react-native";

import { ButtonLabel } from "@/shell/ui/button-label";
import { hitTarget, pressedStyle, radius, ripple, type ThemeColors } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Tone = "plain" | "filled" | "destructive";

type Props = {
  label: string;
  /** What a screen reader says in place of the label. */
  spokenLabel?: string;
  hint?: string;
  tone?: Tone;
  /** An action on the same subject runs, this button's or another's. */
  busy?: boolean;
  /** It is this button's action: a spinner takes the label's place. */
  running?: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** One of the actions on a person or a conversation, as it stands in a card or a row. */
export function ActionButton({
  label,
  spokenLabel = label,
  hint,
  tone = "plain",
  busy = false,
  running = false,
  onPress,
  style,
}: Props) {
  const { colors } = useTheme();
  const { text, border, fill } = paletteOf(tone, colors);
  return (
    <Pressable
      role="button"
      aria-label={spokenLabel}
      accessibilityHint={hint}
      aria-busy={busy}
      disabled={busy}
      onPress={onPress}
      android_ripple={ripple(tone === "filled" ? text : colors.glassBorder)}
      style={({ pressed }) => [
        styles.button,
        { borderColor: border, backgroundColor: fill },
        style,
        busy ? styles.busy : pressedStyle(pressed),
      ]}
    >
      <ButtonLabel label={label} busy={running} color={text} />
    </Pressable>
  );
}

function paletteOf(tone: Tone, colors: ThemeColors) {
  switch (tone) {
    case "plain":
      return { text: colors.text0, border: colors.glassBorder, fill: undefined };
    case "filled":
      return { text: colors.onMint, border: colors.mint, fill: colors.mint };
    case "destructive":
      return { text: colors.magenta, border: colors.glassBorder, fill: undefined };
  }
}

const styles = StyleSheet.create({
  button: {
    minHeight: hitTarget,
    paddingHorizontal: 14,
    paddingVertical: 9,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  busy: { opacity: 0.6 },
});
