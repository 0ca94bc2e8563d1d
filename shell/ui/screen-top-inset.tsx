import { createContext, use } from "react";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { useRoomForCall } from "./room-for-call";

/**
 * Whether the quick bar stands above this part of the screen. The tabs layout provides it: true while at
 * least one service is pinned, since the bar then covers the status bar.
 */
export const QuickBarSlot = createContext(false);

export function screenTopInset(safeTop: number, covered: boolean): number {
  return covered ? 0 : safeTop;
}

/** The space that a screen's header leaves at its top before its own spacing. */
export function useScreenTopInset(): number {
  return screenTopInset(useSafeAreaInsets().top + useRoomForCall(), use(QuickBarSlot));
}
