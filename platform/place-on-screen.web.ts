import type { View } from "react-native";

export function topOnScreen(view: View | null): number | null {
  const node: unknown = view;
  return node instanceof HTMLElement ? node.getBoundingClientRect().top : null;
}
