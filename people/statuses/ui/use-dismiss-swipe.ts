/*
 * Turns a downward pull into a dismissal. A touch's start is noted without claiming the touch, and
 * moves are measured from it until `capturesDismissPan` accepts the distance and the view becomes
 * the responder. From then on `offset` follows the finger, unless motion is reduced. On release
 * `isDismissSwipe` weighs the distance and the last speed: either `onDismiss` runs, or `offset`
 * goes back to 0.
 */
import { useRef, useState } from "react";
import { Animated, type GestureResponderEvent, type ViewProps } from "react-native";

import { capturesDismissPan, isDismissSwipe } from "../status-rules";

import { useReducedMotion } from "@/platform/motion";

type DismissSwipe = {
  /** How far down the screen was pulled. */
  offset: Animated.Value;
  pulling: boolean;
  /** For the view that is pulled. */
  responders: (onDismiss: () => void) => ViewProps;
};

/** Pulls a screen down and away. Until a touch has become such a pull, it belongs to whatever it began on. */
export function useDismissSwipe(): DismissSwipe {
  const reducedMotion = useReducedMotion();
  const [offset] = useState(() => new Animated.Value(0));
  const [pulling, setPulling] = useState(false);
  // A ref, since it changes with every move and nothing rendered reads it.
  const touch = useRef({ startX: 0, startY: 0, y: 0, at: 0, speed: 0 });

  const way = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) => ({
    dx: pageX - touch.current.startX,
    dy: pageY - touch.current.startY,
  });

  function follow(event: GestureResponderEvent): void {
    const { pageY, timestamp } = event.nativeEvent;
    const { y, at } = touch.current;
    // In points per millisecond, downward positive: 30 points in 15 ms give 2. Events with equal
    // timestamps keep the earlier speed instead of dividing by 0.
    if (timestamp > at) touch.current.speed = (pageY - y) / (timestamp - at);
    touch.current.y = pageY;
    touch.current.at = timestamp;
    if (!reducedMotion) offset.setValue(Math.max(0, way(event).dy));
  }

  return {
    offset,
    pulling,
    responders: (onDismiss) => ({
      onStartShouldSetResponderCapture({ nativeEvent: { pageX, pageY, timestamp } }) {
        touch.current = { startX: pageX, startY: pageY, y: pageY, at: timestamp, speed: 0 };
        // The capture phase comes before the children's turn, so false leaves them their presses.
        return false;
      },
      onMoveShouldSetResponder(event) {
        const { dx, dy } = way(event);
        return capturesDismissPan(dx, dy);
      },
      onResponderGrant: () => setPulling(true),
      onResponderMove: follow,
      onResponderRelease(event) {
        setPulling(false);
        if (isDismissSwipe(way(event).dy, touch.current.speed)) onDismiss();
        else if (reducedMotion) offset.setValue(0);
        else Animated.spring(offset, { toValue: 0, useNativeDriver: true }).start();
      },
      onResponderTerminate() {
        setPulling(false);
        offset.setValue(0);
      },
    }),
  };
}
