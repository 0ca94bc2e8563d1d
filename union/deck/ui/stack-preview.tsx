/*
 * Draws a candidate's cover photo as a dimmed card that takes no touches and is hidden from
 * accessibility.
 */
import { StyleSheet, View } from "react-native";

import { coverPhotoOf } from "../../cover-photo";
import type { RecommendationItem } from "../../records";
import { UnionPhoto } from "../../ui/photo-view";

import { dark } from "@/shell/ui/theme";

/** The next candidate, dimmed and a little smaller, under the card of the current one. */
export function StackPreview({ item: { user } }: { item: RecommendationItem }) {
  return (
    <View aria-hidden style={styles.card}>
      <UnionPhoto uri={coverPhotoOf(user)} name={user.name} initialSize={96} />
      <View style={styles.scrim} />
    </View>
  );
}

/**
 * The shift comes before the scale, so it stays a full 14. A card 600 high loses 18 at each end,
 * which leaves its lower edge 4 above that of the full card.
 */
const styles = StyleSheet.create({
  card: {
    ...StyleSheet.absoluteFill,
    borderWidth: 1,
    borderRadius: 24,
    borderColor: dark.glassBorder,
    backgroundColor: dark.bg2,
    overflow: "hidden",
    pointerEvents: "none",
    transform: [{ translateY: 14 }, { scale: 0.94 }],
  },
  scrim: { ...StyleSheet.absoluteFill, backgroundColor: dark.scrim },
});
