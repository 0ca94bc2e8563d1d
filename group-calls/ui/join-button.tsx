/*
 * Draws a button with a text that leads to a call, filled when it can be pressed and only outlined
 * when it is blocked. A press gives a short haptic answer and then runs the caller's action; the
 * button itself knows nothing of calls.
 */
import { StyleSheet, Text } from "react-native";

import { confirmTap } from "@/shell/ui/haptics";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  /**
   * Shown and spoken alike. When blocked it carries the reason, so it must make sense without a
   * press.
   */
  label: string;
  /** Only tells why there is no way in. */
  blocked: boolean;
  onPress: () => void;
};

/** Leads into a group call, or back into it. */
export function JoinButton({ label, blocked, onPress }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={label}
      disabled={blocked}
      rippleColor={colors.onAccent}
      onPress={() => {
        confirmTap();
        onPress();
      }}
      style={[
        styles.button,
        blocked
          ? { borderColor: colors.glassBorder }
          : { borderColor: colors.magenta, backgroundColor: colors.magenta },
      ]}
    >
      <Text style={[styles.label, { color: blocked ? colors.text1 : colors.onAccent }]}>{label}</Text>
    </Touchable>
  );
}

/**
 * Half the least height makes the ends round for one line. A longer label may wrap and grow the
 * button, with the same radius.
 */
const styles = StyleSheet.create({
  button: {
    minHeight: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderWidth: 1,
    borderRadius: hitTarget / 2,
    overflow: "hidden",
  },
  label: { fontFamily: fonts.bodyBold, fontSize: 15, lineHeight: 21, textAlign: "center" },
});
