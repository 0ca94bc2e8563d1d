/*
 * Draws a button in the shape of a search field: it takes no text itself, and a press goes to the
 * /search route.
 */
import { router } from "expo-router";
import { StyleSheet, Text } from "react-native";

import { SearchGlyph } from "@/shell/ui/search-glyphs";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** Looks like a search field and opens the search screen. */
export function SearchEntry() {
  // The theme's colours are set inline at each render, as the styles below are made once when the
  // module loads and couldn't follow a change of theme.
  const { colors } = useTheme();
  return (
    <Touchable
      // The phone knows this role by its older name only.
      role={undefined}
      accessibilityRole="search"
      aria-label="Поиск по Talinkora"
      accessibilityHint="Люди, общины, переписка и материалы сервисов"
      onPress={() => router.navigate("/search")}
      style={[styles.field, { backgroundColor: colors.bg1, borderColor: colors.glassBorder }]}
    >
      <SearchGlyph color={colors.text1} />
      <Text numberOfLines={1} style={[styles.text, { color: colors.text1 }]}>
        Поиск по Talinkora
      </Text>
    </Touchable>
  );
}

/**
 * A minimum height, not a fixed one, lets the field grow with the phone's larger text sizes.
 */
const styles = StyleSheet.create({
  field: {
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    minHeight: hitTarget,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  text: { flex: 1, fontFamily: fonts.body, fontSize: 15 },
});
