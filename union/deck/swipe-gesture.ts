import type { SwipeDirection } from "./deck-state";

/** The rules of a card that is dragged away, in layout units with y growing downwards. The UI thread runs them. */

type Offset = { x: number; y: number };

/** A release beyond this distance decides. */
export const SWIPE_DISTANCE = 110;
/** So does a quicker one, in units per second. */
export const SWIPE_VELOCITY = 520;

const FULL_TILT_AT = 200;
const FULL_TILT_DEGREES = 14;
const STAMP_FROM = 40;
const STAMP_RAMP = 100;

/** What a release decides; null leaves the card where it belongs. */
export function swipeDirection(offset: Offset, velocity: Offset): SwipeDirection | null {
  "worklet";
  if (offset.y < -SWIPE_DISTANCE || velocity.y < -SWIPE_VELOCITY) return "up";
  if (offset.x > SWIPE_DISTANCE || velocity.x > SWIPE_VELOCITY) return "right";
  if (offset.x < -SWIPE_DISTANCE || velocity.x < -SWIPE_VELOCITY) return "left";
  return null;
}

/** Where a card that flies out ends, counted from its resting place. */
export function exitOffset(direction: SwipeDirection, width: number, height: number): Offset {
  "worklet";
  if (direction === "up") return { x: 0, y: -1.2 * height };
  return { x: direction === "right" ? 1.4 * width : -1.4 * width, y: 40 };
}

/** Clockwise for a card that goes to the right. */
export function tiltDegrees(offsetX: number): number {
  "worklet";
  const pulled = Math.min(FULL_TILT_AT, Math.max(-FULL_TILT_AT, offsetX));
  return (pulled / FULL_TILT_AT) * FULL_TILT_DEGREES;
}

export function stampOpacity(distance: number): number {
  "worklet";
  return Math.min(1, Math.max(0, (distance - STAMP_FROM) / STAMP_RAMP));
}
