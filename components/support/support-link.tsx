import { router } from "expo-router";
import { Pressable, StyleSheet, Text } from "react-native";

import { isRouteReady } from "@/shell/ready-routes";
import { fonts, hitTarget, pressedStyle, radius, ripple } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** The screen from which the member turns to support. */
export type SupportOrigin = "chat" | "notifications" | "wellness";

export function SupportLink({ from }: { from: SupportOrigin }) {
  const { colors } = useTheme();
  if (!isRouteReady("/support/new")) return null;
  return (
    <Pressable
      role="button"
      aria-label="Написать в поддержку"
      accessibilityHint="Откроется форма обращения, экран и версия приложения подставятся сами"
      onPress={() => router.push({ pathname: "/support/new", params: { from } })}
      android_ripple={ripple(colors.glassBorder)}
      style={({ pressed }) => [styles.link, pressedStyle(pressed)]}
    >
      <Text style={[styles.label, { color: colors.text1 }]}>Написать в поддержку</Text>
    </Pressable>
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
