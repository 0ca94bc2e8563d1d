import { useEffect } from "react";
import { type AccessibilityActionEvent, StyleSheet, View } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import Animated, { useAnimatedStyle, useSharedValue } from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";

import {
  formatClock,
  positionFromRatio,
  progressRatio,
  SKIP_SECONDS,
  skipBy,
  spokenClock,
} from "../player-state";

import { hitTarget } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  positionSec: number;
  /** 0 while it is unknown. */
  durationSec: number;
  disabled: boolean;
  /** Called once a gesture, when the finger has left. */
  onSeek: (positionSec: number) => void;
};

const THUMB = 14;
const TRACK = 4;
const DRAG_AFTER = 4;
const STEPS = [
  { name: "increment", label: "Вперёд" },
  { name: "decrement", label: "Назад" },
];

/** How much has been played, and the way to another place. The finger moves it without drawing the screen anew. */
export function SeekBar({ positionSec, durationSec, disabled, onSeek }: Props) {
  const { colors } = useTheme();
  const width = useSharedValue(0);
  const played = useSharedValue(progressRatio(positionSec, durationSec));
  /** Where the finger is; what the player reports meanwhile does not move the thumb. */
  const touched = useSharedValue<number | null>(null);

  useEffect(() => {
    played.set(progressRatio(positionSec, durationSec));
  }, [played, positionSec, durationSec]);
  useEffect(() => {
    // The gesture that this cuts off may never tell its end.
    if (disabled) touched.set(null);
  }, [touched, disabled]);

  const seekTo = (ratio: number) => onSeek(positionFromRatio(ratio, durationSec));
  const ratioAt = (x: number) => {
    "worklet";
    return Math.min(1, Math.max(0, x / Math.max(1, width.get())));
  };
  const commit = (ratio: number) => {
    "worklet";
    played.set(ratio);
    scheduleOnRN(seekTo, ratio);
  };

  // Up and down is the page's own way.
  const drag = Gesture.Pan()
    .enabled(!disabled)
    .activeOffsetX([-DRAG_AFTER, DRAG_AFTER])
    .onBegin(({ x }) => touched.set(ratioAt(x)))
    .onUpdate(({ x }) => touched.set(ratioAt(x)))
    .onEnd(({ x }, isWhole) => {
      if (isWhole) commit(ratioAt(x));
    })
    .onFinalize(() => touched.set(null));
  const tap = Gesture.Tap()
    .enabled(!disabled)
    .onEnd(({ x }, isWhole) => {
      if (isWhole) commit(ratioAt(x));
    });

  const fill = useAnimatedStyle(() => ({ width: `${(touched.get() ?? played.get()) * 100}%` }));
  const thumb = useAnimatedStyle(() => ({ left: `${(touched.get() ?? played.get()) * 100}%` }));

  const step = ({ nativeEvent: { actionName } }: AccessibilityActionEvent) => {
    if (disabled) return;
    const seconds = actionName === "increment" ? SKIP_SECONDS : -SKIP_SECONDS;
    onSeek(skipBy(positionSec, seconds, durationSec));
  };
  return (
    <GestureDetector gesture={Gesture.Race(drag, tap)}>
      <View
        accessible
        role="slider"
        aria-label="Перемотка"
        accessibilityHint={`Смахните вверх или вниз, чтобы перемотать на ${SKIP_SECONDS} секунд`}
        aria-disabled={disabled}
        aria-valuemin={0}
        aria-valuemax={Math.round(durationSec)}
        aria-valuenow={Math.round(positionSec)}
        aria-valuetext={
          durationSec > 0
            ? `${spokenClock(positionSec)} из ${spokenClock(durationSec)}`
            : formatClock(positionSec)
        }
        accessibilityActions={STEPS}
        onAccessibilityAction={step}
        onLayout={({ nativeEvent }) => width.set(nativeEvent.layout.width)}
        style={styles.area}
      >
        <View style={[styles.track, { backgroundColor: colors.bg2 }]}>
          <Animated.View style={[styles.fill, { backgroundColor: colors.magenta }, fill]} />
        </View>
        <Animated.View style={[styles.thumb, { backgroundColor: colors.magenta }, thumb]} />
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  area: { height: hitTarget, justifyContent: "center" },
  track: { height: TRACK, borderRadius: TRACK / 2, overflow: "hidden" },
  fill: { height: TRACK },
  thumb: {
    position: "absolute",
    top: (hitTarget - THUMB) / 2,
    width: THUMB,
    height: THUMB,
    marginLeft: -THUMB / 2,
    borderRadius: THUMB / 2,
  },
});
