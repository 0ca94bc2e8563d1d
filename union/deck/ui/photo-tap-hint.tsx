/*
 * Covers the photo with two equal halves, each naming the way a tap there turns, and a caption
 * across both. The layer takes no touches and is hidden from screen readers. It has no timer and
 * no state: the owner decides how long it shows.
 */
import { StyleSheet, Text, View } from "react-native";

import { CentredText } from "@/shell/ui/centred-text";
import { dark, fonts } from "@/shell/ui/theme";

/** Shows where to tap for another photo. The tap goes through to it. */
export function PhotoTapHint() {
  // The labels serve as keys too, so they must differ. Their order is the order on the screen,
  // back on the left.
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.layer}>
      {["‹ назад", "дальше ›"].map((label) => (
        <View key={label} style={styles.half}>
          <Text style={styles.pill}>{label}</Text>
        </View>
      ))}
      <View style={styles.caption}>
        <CentredText style={styles.pill}>Тапните по краю фото, чтобы листать снимки</CentredText>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, flexDirection: "row", gap: 4, padding: 4, pointerEvents: "none" },
  half: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 20,
    backgroundColor: dark.glassBorder,
  },
  caption: { position: "absolute", left: 12, right: 12, top: "32%", alignItems: "center" },
  pill: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 20,
    backgroundColor: dark.scrim,
    fontFamily: fonts.bodySemiBold,
    fontSize: 14,
    lineHeight: 20,
    color: dark.text0,
    overflow: "hidden",
  },
});
