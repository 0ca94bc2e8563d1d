import type { PropsWithChildren } from "react";
import type { ViewProps } from "react-native";
import Animated, {
  Easing,
  FadeIn,
  FadeOut,
  LayoutAnimationConfig,
  ReduceMotion,
} from "react-native-reanimated";

const FADE_MS = 180;
const EASING = Easing.bezier(0.23, 1, 0.32, 1);
const fadeIn = FadeIn.duration(FADE_MS).easing(EASING).reduceMotion(ReduceMotion.System);
const fadeOut = FadeOut.duration(FADE_MS).easing(EASING).reduceMotion(ReduceMotion.System);

/** A bar or a panel that comes and goes; at once for those who ask the system for less motion. */
export function FadingView(props: ViewProps) {
  return <Animated.View {...props} entering={fadeIn} exiting={fadeOut} />;
}

/** What is there from the start doesn't fade in. */
export function StillAtStart({ children }: PropsWithChildren) {
  return <LayoutAnimationConfig skipEntering>{children}</LayoutAnimationConfig>;
}
