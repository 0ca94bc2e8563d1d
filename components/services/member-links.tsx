import { router } from "expo-router";
import { Pressable, StyleSheet, Text } from "react-native";

import { isRouteReady } from "@/shell/ready-routes";
import { fonts, hitTarget, pressedStyle, radius, ripple } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

const LINKS = [
  {
    label: "Настройки",
    path: "/settings",
    hint: "Что показывать на главной: блог-лента, статусы, быстрая конференция",
  },
  { label: "Аккаунт и способы входа", path: "/account" },
  { label: "Поддержка", path: "/support" },
];

/** The screens that a member reaches from the services tab alone. */
export function MemberLinks() {
  const { colors } = useTheme();
  return LINKS.filter(({ path }) => isRouteReady(path)).map(({ label, path, hint }) => (
    <Pressable
      key={path}
      role="button"
      aria-label={label}
      accessibilityHint={hint}
      onPress={() => router.push(path)}
      android_ripple={ripple(colors.glassBorder)}
      style={({ pressed }) => [
        styles.row,
        { backgroundColor: colors.glass, borderColor: colors.glassBorder },
        pressedStyle(pressed),
      ]}
    >
      <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
      <Text style={[styles.chevron, { color: colors.text1 }]}>›</Text>
    </Pressable>
  ));
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: hitTarget + 8,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  label: { flex: 1, fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 20 },
  chevron: { fontFamily: fonts.body, fontSize: 22, lineHeight: 26 },
});
