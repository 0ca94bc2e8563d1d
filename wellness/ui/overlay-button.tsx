/*
 * Draws a bordered touchable whose visible label and spoken label come from one copy object. The
 * active flag switches fill, border and text colour together and is also exposed as the selected
 * state, so the difference isn't told by colour alone.
 */
import { StyleSheet, Text } from "react-native";

import type { ControlCopy } from "../aim-state";

import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { copy: ControlCopy; onPress: () => void; active?: boolean };

/** A button that is readable over whatever the camera shows. */
export function OverlayButton({ copy, onPress, active = false }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={copy.accessibilityLabel}
      aria-selected={active}
      onPress={onPress}
      style={[
        styles.button,
        active
          ? { backgroundColor: colors.magenta, borderColor: colors.magenta }
          : { backgroundColor: colors.bg1, borderColor: colors.glassBorder },
      ]}
    >
      <Text style={[styles.label, { color: active ? colors.onAccent : colors.text0 }]}>{copy.label}</Text>
    </Touchable>
  );
}

/**
 * Padding and border count within the minimum width: 104 less 2 × 12 and 2 × 1 leaves 78 for the
 * label. Labels narrower than that can change without moving the buttons beside them.
 */
const styles = StyleSheet.create({
  button: {
    minWidth: 104,
    minHeight: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  label: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
});
