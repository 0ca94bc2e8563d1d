import { StyleSheet, Text } from "react-native";

import { fonts, radius } from "./theme";
import { useTheme } from "./use-theme";

type Props = { message: string; tone: "magenta" | "cyan" | "gold" };

/** Something to know, framed in a colour that says how good it is. A screen reader doesn't interrupt itself for it. */
export function InlineNotice({ message, tone }: Props) {
  const { colors } = useTheme();
  return (
    <Text
      role="alert"
      accessibilityLiveRegion="polite"
      style={[styles.text, { color: colors.text0, backgroundColor: colors.bg1, borderColor: colors[tone] }]}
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
