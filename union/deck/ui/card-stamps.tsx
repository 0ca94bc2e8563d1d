/*
 * Fades three words in over a card as it is dragged. The drag offsets come in as shared values and
 * are read inside animated styles, so the words follow the finger without a React render. The
 * layer takes no touches and is hidden from accessibility.
 */
import { StyleSheet, View } from "react-native";
import Animated, { useAnimatedStyle, type SharedValue } from "react-native-reanimated";

import { stampOpacity } from "../swipe-gesture";

import { dark, fonts } from "@/shell/ui/theme";

type Offset = { tx: SharedValue<number>; ty: SharedValue<number> };

/** What letting go would say, as soon as the card is pulled far enough. */
export function CardStamps({ tx, ty }: Offset) {
  const like = useAnimatedStyle(() => ({ opacity: stampOpacity(tx.get()) }));
  // Negated, so that a pull to the left counts as positive: at tx = -80 this stamp asks for the
  // opacity at 80, the like stamp for that at -80.
  const pass = useAnimatedStyle(() => ({ opacity: stampOpacity(-tx.get()) }));
  // Up is negative on the screen, hence the sign: a card lifted by 80 asks for the opacity at 80.
  const superlike = useAnimatedStyle(() => ({ opacity: stampOpacity(-ty.get()) }));
  return (
    <View aria-hidden style={styles.layer}>
      <Animated.Text style={[styles.stamp, styles.framed, styles.like, like]}>ЗНАКОМИМСЯ</Animated.Text>
      <Animated.Text style={[styles.stamp, styles.framed, styles.pass, pass]}>ПРОПУСК</Animated.Text>
      <Animated.Text style={[styles.stamp, styles.superlike, superlike]}>СУПЕРЛАЙК</Animated.Text>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: "none" },
  stamp: { position: "absolute", fontFamily: fonts.displayBold, fontSize: 18, lineHeight: 26 },
  framed: { top: 72, paddingHorizontal: 12, paddingVertical: 6, borderWidth: 2, borderRadius: 12 },
  like: { left: 16, color: dark.cyan, borderColor: dark.cyan, transform: [{ rotate: "-12deg" }] },
  pass: { right: 16, color: dark.text0, borderColor: dark.text0, transform: [{ rotate: "12deg" }] },
  superlike: { top: 56, left: 0, right: 0, color: dark.violet, textAlign: "center" },
});
