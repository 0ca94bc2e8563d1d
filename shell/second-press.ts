import { DOUBLE_PRESS_MS } from "./double-press";

/** Both presses of a finger land within half a button. */
const SAME_PLACE_DP = 22;

type Place = { pageX: number; pageY: number };

export type Control = {
  /** Tells it from all others, and from itself once it does something else. */
  id: string;
  /** When it came onto the screen. */
  since: number;
  /** Whether its screen is the one in front. */
  isInFront: boolean;
};

let last: (Place & { id: string; at: number }) | null = null;

/**
 * Many press twice where once is enough. By then something else may lie there: the second press counts only for what
 * the first one hit, as long as no other screen has come.
 */
export function countsPress(
  { id, since, isInFront }: Control,
  { pageX, pageY }: Partial<Place> = {},
): boolean {
  // Keyboards and screen readers press what they name, wherever it lies.
  if (pageX === undefined || pageY === undefined) return true;
  const at = performance.now();
  const isSecond =
    last !== null &&
    at - Math.max(last.at, since) < DOUBLE_PRESS_MS &&
    Math.hypot(pageX - last.pageX, pageY - last.pageY) <= SAME_PLACE_DP;
  if (isSecond && (id !== last?.id || !isInFront)) return false;
  last = { id, at, pageX, pageY };
  return true;
}
