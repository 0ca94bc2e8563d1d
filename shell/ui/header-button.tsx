import type { PropsWithChildren } from "react";
import { StyleSheet, type StyleProp, type ViewStyle } from "react-native";

import { hitTarget, radius } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

type Props = PropsWithChildren<{
  role?: "button" | "link";
  label: string;
  hint?: string;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}>;

/** One of the buttons beside a screen's title: a small frame around an icon or a word. */
export function HeaderButton({ role = "button", label, hint, onPress, style, children }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      role={role}
      aria-label={label}
      accessibilityHint={hint}
      onPress={onPress}
      style={[styles.button, { backgroundColor: colors.glass, borderColor: colors.glassBorder }, style]}
    >
      {children}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: {
    minWidth: hitTarget,
    minHeight: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
});
