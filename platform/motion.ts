import { useAccessibilityFlag } from "./accessibility-flag";

/** Whether the system asks for reduced motion. */
export function useReducedMotion(): boolean {
  return useAccessibilityFlag("reduceMotionChanged");
}
