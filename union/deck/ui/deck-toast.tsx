import { useEffect, useEffectEvent } from "react";
import { StyleSheet, View } from "react-native";
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from "react-native-reanimated";

import { burstRays, TOAST_MS } from "../deck-state";
import { Ray } from "./ray";

import { dark, fonts, radius } from "@/shell/ui/theme";

type ToastProps = {
  message: string;
  /** Adds a burst of coloured dots. */
  celebrate: boolean;
  reduceMotion: boolean;
  /** Its time is up. */
  onDone: () => void;
};

type Props = Omit<ToastProps, "message"> & {
  /** Null when there is no toast. */
  message: string | null;
  /** Another one with every new toast, also when it says the same. */
  nonce: number;
};

const FADE_MS = 150;
const SPRING = { stiffness: 320, damping: 22 };
const RAYS = burstRays(14, 130);
const RAY_COLORS = [dark.magenta, dark.cyan, dark.gold, dark.violet] as const;

/** Says over the cards what was saved, and goes by itself. */
export function DeckToast({ message, nonce, ...toast }: Props) {
  return message === null ? null : <Toast key={`${nonce} ${message}`} message={message} {...toast} />;
}

function Toast({ message, celebrate, reduceMotion, onDone }: ToastProps) {
  const done = useEffectEvent(onDone);
  useEffect(() => {
    const timer = setTimeout(() => done(), TOAST_MS);
    return () => clearTimeout(timer);
  }, []);

  const opacity = useSharedValue(0);
  const scale = useSharedValue(reduceMotion ? 1 : 0.86);
  useEffect(() => {
    // Fading in is no motion: it stays for those who ask for less of that.
    opacity.set(withTiming(1, { duration: FADE_MS, reduceMotion: ReduceMotion.Never }));
    scale.set(withSpring(1, SPRING));
  }, [opacity, scale]);
  const entrance = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ scale: scale.get() }],
  }));

  return (
    <View style={styles.layer}>
      {celebrate && !reduceMotion ? (
        <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.burst}>
          {RAYS.map((ray, index) => (
            <Ray key={index} {...ray} color={RAY_COLORS[index % 4] ?? dark.magenta} />
          ))}
        </View>
      ) : null}
      <Animated.Text role="alert" accessibilityLiveRegion="polite" style={[styles.text, entrance]}>
        {message}
      </Animated.Text>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    padding: 24,
    pointerEvents: "none",
  },
  burst: { position: "absolute", left: "50%", top: "50%" },
  text: {
    paddingHorizontal: 20,
    paddingVertical: 14,
    borderWidth: 1,
    borderRadius: radius.md,
    borderColor: dark.sheetBorder,
    backgroundColor: dark.bg1,
    fontFamily: fonts.displayBold,
    fontSize: 16,
    lineHeight: 24,
    textAlign: "center",
    color: dark.text0,
    overflow: "hidden",
  },
});
