import { Easing, FadeIn, FadeOut, ReduceMotion } from "react-native-reanimated";

/** How a bar comes and goes; at once for those who ask the system for less motion. */

const FADE_MS = 180;
const EASING = Easing.bezier(0.23, 1, 0.32, 1);

export const fadeIn = FadeIn.duration(FADE_MS).easing(EASING).reduceMotion(ReduceMotion.System);
export const fadeOut = FadeOut.duration(FADE_MS).easing(EASING).reduceMotion(ReduceMotion.System);
