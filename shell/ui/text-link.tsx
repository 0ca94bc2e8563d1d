import { StyleSheet, Text } from "react-native";

import { fonts, hitTarget, radius } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

type Props = { label: string; hint?: string; role?: "link" | "button"; onPress: () => void };

/** A quiet way on, under what matters more. */
export function TextLink({ label, hint, role = "button", onPress }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable role={role} aria-label={label} accessibilityHint={hint} onPress={onPress} style={styles.link}>
      <Text style={[styles.label, { color: colors.text1 }]}>{label}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  link: {
    minHeight: hitTarget,
    alignSelf: "center",
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: 16,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  label: {
    fontFamily: fonts.bodySemiBold,
    fontSize: 14,
    lineHeight: 20,
    textAlign: "center",
    textDecorationLine: "underline",
  },
});
