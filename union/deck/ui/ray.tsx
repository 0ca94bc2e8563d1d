/*
 * Animates one dot of a burst from the centre to its offset, once, after its own delay.
 */
import { useEffect } from "react";
import { StyleSheet } from "react-native";
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from "react-native-reanimated";

import type { BurstRay } from "../deck-state";

const FLIGHT_MS = 650;
const SIZE = 8;

/** A dot that flies out of the middle of a burst and fades. */
export function Ray({ dx, dy, delayMs, color }: BurstRay & { color: string }) {
  const progress = useSharedValue(0);
  useEffect(() => {
    progress.set(withDelay(delayMs, withTiming(1, { duration: FLIGHT_MS, easing: Easing.out(Easing.quad) })));
  }, [progress, delayMs]);
  // One progress value drives both flight and fade: halfway, at 0.5, a dot with dx = 100 is 50 out
  // and half transparent.
  const flight = useAnimatedStyle(() => ({
    opacity: 1 - progress.get(),
    transform: [{ translateX: dx * progress.get() }, { translateY: dy * progress.get() }],
  }));
  return <Animated.View style={[styles.dot, { backgroundColor: color }, flight]} />;
}

/**
 * Half the size to the left and up puts the dot's centre, not its corner, on the parent's origin.
 */
const styles = StyleSheet.create({
  dot: {
    position: "absolute",
    left: -SIZE / 2,
    top: -SIZE / 2,
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
  },
});
