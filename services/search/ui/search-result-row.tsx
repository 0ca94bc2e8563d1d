/*
 * Draws one found item as a pressable row: a title, a subtitle if there is one, and a mark at the
 * end. The kind of its target decides role, hint and mark together, so they can't contradict each
 * other. The row doesn't navigate; it hands the whole item to onPress.
 */
import { StyleSheet, Text, View } from "react-native";

import type { SearchItem } from "../portal-search-view";

import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { item: SearchItem; onPress: (item: SearchItem) => void };

/**
 * A screen reader says the label in place of the texts inside, so anything it should tell has to
 * be in accessibilityLabel or the hint.
 */
export function SearchResultRow({ item, onPress }: Props) {
  const { colors } = useTheme();
  const opensSite = item.target.kind === "site";
  return (
    <Touchable
      role={opensSite ? "link" : "button"}
      aria-label={item.accessibilityLabel}
      accessibilityHint={opensSite ? "Откроется сайт Talinkora в браузере" : undefined}
      onPress={() => onPress(item)}
      style={styles.row}
    >
      <View style={styles.texts}>
        <Text numberOfLines={2} style={[styles.title, { color: colors.text0 }]}>
          {item.title}
        </Text>
        {item.subtitle === null ? null : (
          <Text numberOfLines={2} style={[styles.subtitle, { color: colors.text1 }]}>
            {item.subtitle}
          </Text>
        )}
      </View>
      <Text style={[opensSite ? styles.site : styles.chevron, { color: colors.text1 }]}>
        {opensSite ? "на сайте ↗" : "›"}
      </Text>
    </Touchable>
  );
}

/**
 * The texts take the free width, so a long title wraps and is cut after two lines instead of
 * pushing the mark out.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: hitTarget + 12,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  texts: { flex: 1, gap: 2 },
  title: { textAlign: "left", fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 21 },
  subtitle: { textAlign: "left", fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  site: { fontFamily: fonts.bodyMedium, fontSize: 12, lineHeight: 16 },
  chevron: { fontFamily: fonts.body, fontSize: 22, lineHeight: 26 },
});
