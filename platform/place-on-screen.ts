import type { View } from "react-native";

/** How far the view's top is from the screen's, as laid out at this very moment. Null for one that isn't there. */
export function topOnScreen(view: View | null): number | null {
  let top: number | null = null;
  // Answers before it returns.
  view?.measureInWindow((_left, y) => {
    top = y;
  });
  return top;
}
