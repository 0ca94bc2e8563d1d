/*
 * Centres a round play badge over its parent. It is hidden from screen readers and lets touches
 * through, so the tile beneath keeps its own label and press.
 */
import { StyleSheet, View } from "react-native";

import { LineIcon } from "@/shell/ui/line-icon";
import { useTheme } from "@/shell/ui/use-theme";

/**
 * Width, height and, halved to 22, the corner radius: changing it here keeps the badge a circle.
 */
const SIZE = 44;

/** Lies over the picture of a video. */
export function VideoMark() {
  const { colors } = useTheme();
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.frame}>
      <View style={[styles.badge, { backgroundColor: colors.bg0 }]}>
        <LineIcon path="M8 5v14l11-7z" color={colors.text0} size={22} filled />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    pointerEvents: "none",
  },
  badge: {
    width: SIZE,
    height: SIZE,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: SIZE / 2,
  },
});
