/*
 * Draws a hand that slides left and right between two fixed arrows, as a picture without words.
 * One shared value holds the hand's offset, an endless sequence drives it, and an animated style
 * applies it. With `animate` false the hand rests in the middle.
 */
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withSequence,
  withTiming,
} from "react-native-reanimated";
import Svg, { Circle, Path } from "react-native-svg";

import { dark } from "@/shell/ui/theme";

/**
 * Equal to the width of both view boxes, so one drawing unit is one point. The ring at the
 * fingertip, centred at 110, travels from 80 to 140 and stays between the arrows' inner ends at 48
 * and 172.
 */
const WIDTH = 220;
const ASIDE = 30;
const OUT_MS = 780;
const BACK_MS = 620;
const REST_MS = 400;

const step = (x: number, duration: number) => withTiming(x, { duration, easing: Easing.inOut(Easing.quad) });

/** A finger that moves from side to side between two arrows. */
export function SwipeGesture({ animate }: { animate: boolean }) {
  const x = useSharedValue(0);
  useEffect(() => {
    if (!animate) return;
    // One round takes 780 + 620 + 780 + 620 + 400 = 3200 ms, and -1 repeats it without end. The
    // last step goes from 0 to 0, which makes a pause, and a round ends where it began, so the
    // repeat does not jump.
    x.set(
      withRepeat(
        withSequence(
          step(-ASIDE, OUT_MS),
          step(0, BACK_MS),
          step(ASIDE, OUT_MS),
          step(0, BACK_MS),
          step(0, REST_MS),
        ),
        -1,
      ),
    );
    // An endless animation has to be stopped by hand, and the reset keeps the hand from freezing
    // off centre.
    return () => {
      cancelAnimation(x);
      x.set(0);
    };
  }, [x, animate]);
  const place = useAnimatedStyle(() => ({ transform: [{ translateX: x.get() }] }));
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.picture}>
      <Svg width={WIDTH} height={40} viewBox="0 0 220 40" style={styles.arrows}>
        <Path
          d="M48 20H12M21 11l-9 9 9 9M172 20h36M199 11l9 9-9 9"
          fill="none"
          stroke={dark.text0}
          strokeWidth={3}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      </Svg>
      <Animated.View style={place}>
        <Svg width={WIDTH} height={150} viewBox="0 0 220 150">
          <Circle cx={110} cy={30} r={17} fill={dark.glassBorder} stroke={dark.magenta} strokeWidth={3} />
          <Path
            d="M101 38a9 9 0 0 1 18 0v38a8.5 8.5 0 0 1 17 2v3a8 8 0 0 1 16 3v3a7.500 7.500 0 0 1 15 3v21c0 15-7 23-11 37h-44c-6-13-18-25-29-37a8.500 8.500 0 0 1 12.500-11.500l5.500 5.500z"
            fill={dark.text0}
            stroke={dark.bg0}
            strokeWidth={3}
            strokeLinejoin="round"
          />
        </Svg>
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  picture: { width: WIDTH, height: 150 },
  arrows: { position: "absolute", top: 10, opacity: 0.7 },
});
