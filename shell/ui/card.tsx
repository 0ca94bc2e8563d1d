import { StyleSheet, View, type ViewProps } from "react-native";

import { radius } from "./theme";
import { useTheme } from "./use-theme";

/** Holds together what belongs together on a screen. */
export function Card({ style, ...rest }: ViewProps) {
  const { colors } = useTheme();
  return (
    <View
      {...rest}
      style={[styles.card, { backgroundColor: colors.glass, borderColor: colors.glassBorder }, style]}
    />
  );
}

const styles = StyleSheet.create({ card: { padding: 16, borderWidth: 1, borderRadius: radius.md } });
