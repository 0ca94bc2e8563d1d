import { StyleSheet, Text, type TextProps } from "react-native";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** What went wrong with something in the room's footer. */
export function WarningText({ style, ...rest }: TextProps) {
  const { colors } = useTheme();
  return (
    <Text
      {...rest}
      role="alert"
      accessibilityLiveRegion="polite"
      style={[styles.text, { color: colors.warning }, style]}
    />
  );
}

const styles = StyleSheet.create({ text: { fontFamily: fonts.bodyMedium, fontSize: 13, lineHeight: 18 } });
