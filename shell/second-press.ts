import { DOUBLE_PRESS_MS } from "./double-press";

/** Both presses of a finger land within half a button. */
const SAME_PLACE_DP = 22;

export type Press = {
  pageX: number;
  pageY: number;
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
let touchesSince = 0;

/** For each finger that comes down anywhere: after one that pressed nothing, the next press is a first one. */
export function noteTouch(): void {
  touchesSince += 1;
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
  const first = touchesSince > 1 ? null : last;
  touchesSince = 0;
  if (!isInFront) return false;
  if (first && Math.hypot(press.pageX - first.pageX, press.pageY - first.pageY) <= SAME_PLACE_DP) {
    const isSecondHalf = press.at - first.at < DOUBLE_PRESS_MS;
    if (isSecondHalf && (id !== first.id || says !== first.says)) return false;
    // Nobody can have read it yet.
    const hasJustCome = performance.now() - since < DOUBLE_PRESS_MS;
    if (hasJustCome && says !== first.says) return false;
  }
  last = { ...press, id, says };
  return true;
}
