import { StyleSheet, Text, View, type ViewStyle } from "react-native";
import Animated, { Easing, useAnimatedStyle, withTiming } from "react-native-reanimated";

import { type AimState, describeAim } from "../aim-state";

import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** They hug the frame's round corners. */
const CORNERS: ViewStyle[] = [
  { top: -4, left: -4, borderTopWidth: 8, borderLeftWidth: 8, borderTopLeftRadius: radius.md },
  { top: -4, right: -4, borderTopWidth: 8, borderRightWidth: 8, borderTopRightRadius: radius.md },
  { bottom: -4, left: -4, borderBottomWidth: 8, borderLeftWidth: 8, borderBottomLeftRadius: radius.md },
  { bottom: -4, right: -4, borderBottomWidth: 8, borderRightWidth: 8, borderBottomRightRadius: radius.md },
];
/** Where the phone asks for less motion, the new colour is there at once. */
const CHANGE = { duration: 180, easing: Easing.bezier(0.23, 1, 0.32, 1) };

/** Where the code belongs, and what the scanner makes of it. */
export function AimFrame({ state }: { state: AimState }) {
  const { colors } = useTheme();
  const { tone, title, hint, accessibilityLabel } = describeAim(state);
  const color = colors[tone];
  const outline = useAnimatedStyle(() => ({ borderColor: withTiming(color, CHANGE) }));
  return (
    <View style={styles.layer}>
      <Animated.View style={[styles.frame, outline]}>
        {CORNERS.map((corner, at) => (
          <Animated.View key={at} style={[styles.corner, corner, outline]} />
        ))}
      </Animated.View>
      <View
        accessible
        aria-label={accessibilityLabel}
        aria-live="polite"
        style={[styles.caption, { backgroundColor: colors.bg1, borderColor: color }]}
      >
        <Text style={[styles.title, { color }]}>{title}</Text>
        <Text style={[styles.hint, { color: colors.text1 }]}>{hint}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    gap: 20,
    paddingVertical: 16,
    overflow: "hidden",
    pointerEvents: "none",
  },
  // Gives way in its height where the keyboard leaves little room.
  frame: {
    width: "78%",
    maxWidth: 320,
    aspectRatio: 1.25,
    flexShrink: 1,
    minHeight: 0,
    borderWidth: 4,
    borderRadius: radius.md,
  },
  corner: { position: "absolute", width: 32, height: 32, borderRadius: 4 },
  caption: {
    maxWidth: 340,
    gap: 4,
    marginHorizontal: 16,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  title: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24, textAlign: "center" },
  hint: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18, textAlign: "center" },
});
