import { useAccessibilityFlag } from "./accessibility-flag";

/** Whether the phone reads the screen aloud. */
export function useScreenReader(): boolean {
  return useAccessibilityFlag("screenReaderChanged");
}
