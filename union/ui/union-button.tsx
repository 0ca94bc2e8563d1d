import { StyleSheet } from "react-native";

import { Button } from "@/shell/ui/button";
import { useRowShare } from "@/shell/ui/use-row-share";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  label: string;
  onPress: () => void;
  /** One filled button a card at most. */
  kind?: "primary" | "secondary";
  /** A spinner takes the label's place and presses are ignored. */
  busy?: boolean;
  disabled?: boolean;
  /** What a screen reader says in place of the label. */
  accessibilityLabel?: string;
  accessibilityHint?: string;
  /** Takes an equal share of its row, or what its label needs. */
  grow?: boolean | "by-label";
};

/** The action button of the matchmaking screens and cards. */
export function UnionButton({
  kind = "primary",
  busy = false,
  disabled = false,
  accessibilityLabel,
  accessibilityHint,
  grow = false,
  ...rest
}: Props) {
  const { colors } = useTheme();
  const share = useRowShare({ byLabel: grow === "by-label" });
  const primary = kind === "primary";
  return (
    <Button
      {...rest}
      busy={busy}
      disabled={disabled}
      spokenLabel={accessibilityLabel}
      hint={accessibilityHint}
      palette={primary ? { text: colors.onAccent, border: colors.magenta, fill: colors.magenta } : undefined}
      style={[!primary && { backgroundColor: colors.glass }, grow !== false && share, busy && styles.busy]}
    />
  );
}

const styles = StyleSheet.create({
  busy: { opacity: 0.6 },
});
