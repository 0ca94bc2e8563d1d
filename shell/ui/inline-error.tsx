import { StyleSheet, Text } from "react-native";

import { fonts, radius } from "./theme";
import { useTheme } from "./use-theme";

/** A failure shown in place. A screen reader tells it without interrupting itself. */
export function InlineError({ message }: { message: string }) {
  const { colors } = useTheme();
  return (
    <Text
      role="alert"
      accessibilityLiveRegion="polite"
      style={[styles.text, { color: colors.text0, backgroundColor: colors.bg1, borderColor: colors.magenta }]}
    >
      {message}
    </Text>
  );
}

const styles = StyleSheet.create({
  text: {
    paddingHorizontal: 14,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: radius.sm,
    fontFamily: fonts.body,
    fontSize: 13,
    lineHeight: 18,
  },
});
