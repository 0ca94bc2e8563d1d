/*
 * Draws a header icon as a square touch target with a haptic tick on each press. While busy, a
 * spinner takes the place of the icon, and the button isn't faded even if it is disabled, so the
 * spinner stays clear. Being busy doesn't block presses by itself: a caller that wants that must
 * pass disabled too.
 */
import type { ReactNode } from "react";
import { ActivityIndicator, StyleSheet } from "react-native";

import { confirmTap } from "@/shell/ui/haptics";
import { hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  label: string;
  hint?: string;
  disabled?: boolean;
  /** What was pressed is on its way. */
  busy?: boolean;
  onPress: () => void;
  children: ReactNode;
};

/** One of the icons at the right end of a chat room's header. */
export function RoomHeaderButton({ label, hint, disabled = false, busy = false, onPress, children }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={label}
      accessibilityHint={hint}
      aria-busy={busy}
      disabled={disabled}
      borderless
      onPress={() => {
        confirmTap();
        onPress();
      }}
      style={[styles.button, disabled && !busy && styles.disabled]}
    >
      {busy ? <ActivityIndicator color={colors.text0} /> : children}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: { width: hitTarget, height: hitTarget, alignItems: "center", justifyContent: "center" },
  disabled: { opacity: 0.4 },
});
