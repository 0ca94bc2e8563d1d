import { router } from "expo-router";
import { StyleSheet, Text } from "react-native";

import type { SupportOrigin } from "@/services/support-origins";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** Leads from a screen that has failed to a ticket that says which one it was. */
export function SupportLink({ from }: { from: SupportOrigin }) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label="Написать в поддержку"
      accessibilityHint="Откроется форма обращения, экран и версия приложения подставятся сами"
      onPress={() => router.navigate({ pathname: "/support/new", params: { from } })}
      style={styles.link}
    >
      <Text style={[styles.label, { color: colors.text1 }]}>Написать в поддержку</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  link: {
    minHeight: hitTarget,
    paddingHorizontal: 16,
    alignSelf: "center",
    alignItems: "center",
    justifyContent: "center",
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
