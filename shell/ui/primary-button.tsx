import { StyleSheet } from "react-native";

import { Button, type ButtonProps } from "./button";
import { useTheme } from "./use-theme";

type Props = ButtonProps & {
  /** The chat's own screens use mint, all others the main accent. */
  tone?: "magenta" | "mint";
};

/** The filled button: the one action that a screen is there for. */
export function PrimaryButton({ tone = "magenta", style, ...rest }: Props) {
  const { colors } = useTheme();
  const fill = colors[tone];
  const text = tone === "mint" ? colors.onMint : colors.onAccent;
  return (
    <Button
      {...rest}
      palette={{ text, border: fill, fill }}
      fontSize={15}
      style={[styles.button, rest.busy && styles.busy, style]}
    />
  );
}

const styles = StyleSheet.create({
  button: { minHeight: 48, paddingHorizontal: 20, paddingVertical: 12 },
  // Dimmed less than a disabled one, so that the spinner is seen.
  busy: { opacity: 0.8 },
});
