import { DOUBLE_PRESS_MS } from "./double-press";

/** Both presses of a finger land within half a button. */
const SAME_PLACE_DP = 22;

type Place = { pageX: number; pageY: number };

export type Press = Place & {
  /** When the finger made it: a busy phone tells of it later. */
  at: number;
};

export type Control = {
  /** Tells it from all others. */
  id: string;
  /** What it says tells what it does: the next step's button may have taken its place in the tree as well. */
  says: string;
  /** When it came onto the screen. */
  since: number;
  /** Whether its screen is the one in front. */
  isInFront: boolean;
};

let last: (Press & Pick<Control, "id" | "says">) | null = null;
let uncoveredAt = -Infinity;

const isSamePlace = (one: Place, other: Place) =>
  Math.hypot(one.pageX - other.pageX, one.pageY - other.pageY) <= SAME_PLACE_DP;

/**
 * For each finger that comes down or leaves: after one that was elsewhere, the next press is a first one. Whoever
 * presses a busy button on and on still means that button.
 */
export function noteTouch(place: Place): void {
  if (last && !isSamePlace(last, place)) last = null;
}

/** A screen or a dialog has closed, perhaps by itself: nobody has looked yet at what lay beneath it. */
export function noteUncovered(): void {
  uncoveredAt = performance.now();
}

/** The next press is a first one: who has typed since the last one means it. */
export function startAnew(): void {
  last = null;
}

/**
 * Many press twice where once is enough, or once more when nothing seems to happen. By then something else may lie
 * there: such a press counts only for what the first one hit.
 */
export function countsPress({ id, says, since, isInFront }: Control, press: Press): boolean {
  if (!isInFront) return false;
  if (last && isSamePlace(last, press)) {
    const isSecondHalf = press.at - last.at < DOUBLE_PRESS_MS;
    if (isSecondHalf && (id !== last.id || says !== last.says)) return false;
    // Nobody can have read it yet.
    const hasJustCome = performance.now() - Math.max(since, uncoveredAt) < DOUBLE_PRESS_MS;
    if (hasJustCome && says !== last.says) return false;
  }
  last = { ...press, id, says };
  return true;
}
