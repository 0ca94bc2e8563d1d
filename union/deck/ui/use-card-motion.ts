import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Gesture } from "react-native-gesture-handler";
import {
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import { scheduleOnRN, scheduleOnUI } from "react-native-worklets";

import type { SwipeCommand, SwipeDirection } from "../deck-state";
import { exitOffset, swipeDirection, tiltDegrees } from "../swipe-gesture";

type Props = {
  userId: string;
  width: number;
  height: number;
  reduceMotion: boolean;
  /** Whether the finger may move the card. */
  draggable: boolean;
  command: SwipeCommand | null;
  onSwiped: (direction: SwipeDirection) => void;
  onTouchingChange: (touching: boolean) => void;
  onDragStart: () => void;
};

const DRAG_AFTER = 12;
/** A finger that has stood still for so long throws nothing; a browser would tell of its last move. */
const THROW_WITHIN_MS = 100;
/** The caller knows the system's setting and asks for less by itself. */
const reduceMotionSetting = { reduceMotion: ReduceMotion.Never };
const SPRING = { stiffness: 260, damping: 26, mass: 1, ...reduceMotionSetting };
const EXIT = { duration: 380, easing: Easing.bezier(0.22, 0.61, 0.36, 1), ...reduceMotionSetting };
const FADE = { duration: 220, ...reduceMotionSetting };
const SHORT_FADE = { duration: 150, ...reduceMotionSetting };

function now(): number {
  "worklet";
  return Date.now();
}

/** A card's way in, under the finger and out. All of it runs on the UI thread. */
export function useCardMotion(props: Props) {
  const { userId, width, height, reduceMotion, draggable, command } = props;
  const { onSwiped, onTouchingChange, onDragStart } = props;
  const tx = useSharedValue(0);
  const ty = useSharedValue(0);
  const grabbedAt = useSharedValue({ x: 0, y: 0 });
  const movedAt = useSharedValue(0);
  const opacity = useSharedValue(0);
  const scale = useSharedValue(reduceMotion ? 1 : 0.94);
  /** Which way. Never cleared: a card that has left only waits for the next one to take its place. */
  const flying = useSharedValue<SwipeDirection | null>(null);

  /** Which way the card has left. */
  const [left, setLeft] = useState<SwipeDirection | null>(null);
  const isTold = useRef(false);
  const tellSwiped = useEffectEvent((direction: SwipeDirection) => {
    if (isTold.current) return;
    isTold.current = true;
    onSwiped(direction);
  });
  useEffect(() => {
    if (left !== null) tellSwiped(left);
  }, [left]);
  // The deck may be closed, or turned to another card, before this one has left: it is decided on all the same.
  useEffect(
    () => () => {
      const direction = flying.get();
      if (direction !== null) tellSwiped(direction);
    },
    [flying],
  );

  const fly = (direction: SwipeDirection) => {
    "worklet";
    if (flying.get()) return;
    flying.set(direction);
    const report = (isWhole?: boolean) => {
      "worklet";
      if (isWhole) scheduleOnRN(setLeft, direction);
    };
    if (reduceMotion) {
      opacity.set(withTiming(0, SHORT_FADE, report));
      return;
    }
    const target = exitOffset(direction, width, height);
    // A value that stands at its target already ends at once: the way that is flown tells the end.
    tx.set(withTiming(target.x, EXIT, direction === "up" ? undefined : report));
    ty.set(withTiming(target.y, EXIT, direction === "up" ? report : undefined));
  };

  const drag = Gesture.Pan()
    .enabled(draggable)
    .activeOffsetX([-DRAG_AFTER, DRAG_AFTER])
    .activeOffsetY([-DRAG_AFTER, DRAG_AFTER])
    .onBegin(() => scheduleOnRN(onTouchingChange, true))
    .onStart(() => {
      grabbedAt.set({ x: tx.get(), y: ty.get() });
      scheduleOnRN(onDragStart);
    })
    .onUpdate(({ translationX, translationY }) => {
      if (flying.get()) return;
      tx.set(grabbedAt.get().x + translationX);
      ty.set(grabbedAt.get().y + translationY);
      movedAt.set(now());
    })
    .onEnd(({ velocityX, velocityY }, isWhole) => {
      if (flying.get()) return;
      const thrown = now() - movedAt.get() < THROW_WITHIN_MS;
      const velocity = thrown ? { x: velocityX, y: velocityY } : { x: 0, y: 0 };
      const direction = isWhole && swipeDirection({ x: tx.get(), y: ty.get() }, velocity);
      if (direction) {
        fly(direction);
        return;
      }
      tx.set(withSpring(0, SPRING));
      ty.set(withSpring(0, SPRING));
    })
    .onFinalize(() => scheduleOnRN(onTouchingChange, false));

  const enter = useEffectEvent(() => {
    opacity.set(withTiming(1, reduceMotion ? SHORT_FADE : FADE));
    scale.set(withSpring(1, SPRING));
  });
  useEffect(() => enter(), []);

  // On the UI thread too, so that of a press and a release only the first one counts.
  const obey = useEffectEvent(() => {
    if (command?.userId === userId) scheduleOnUI(fly, command.direction);
  });
  useEffect(() => obey(), [command?.nonce]);

  const cardStyle = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [
      { translateX: tx.get() },
      { translateY: ty.get() },
      { rotate: `${tiltDegrees(tx.get())}deg` },
      { scale: scale.get() },
    ],
  }));
  /** What was the preview stays until the card has come up over it. */
  const previewStyle = useAnimatedStyle(() => ({
    opacity: opacity.get() < 1 && !flying.get() && tx.get() === 0 && ty.get() === 0 ? 1 : 0,
  }));
  return { drag, tx, ty, cardStyle, previewStyle };
}
