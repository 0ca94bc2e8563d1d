import type { LegendListRef } from "@legendapp/list/react-native";
import { useRef, type RefObject } from "react";
import type { LayoutChangeEvent } from "react-native";

/** A keyboard slides in over many small changes, and the list tells late how far it has scrolled for each. */
const SLIDE_MS = 300;

/**
 * What stands at the lower edge stays there when the list gets shorter or taller, as for the keyboard. The result
 * listens to the list's layout; at its end the list holds that by itself.
 */
export function useLowerEdge(list: RefObject<LegendListRef | null>): (event: LayoutChangeEvent) => void {
  const last = useRef({ height: 0, edge: 0, changedAt: 0 });
  return ({ nativeEvent }) => {
    const { height } = nativeEvent.layout;
    const before = last.current;
    if (height === before.height) return;
    const state = list.current?.getState();
    const now = performance.now();
    const isSliding = now - before.changedAt < SLIDE_MS;
    const edge = isSliding ? before.edge : (state?.scroll ?? 0) + before.height;
    last.current = { height, edge, changedAt: now };
    if (before.height === 0 || !state || state.isFollowingEnd) return;
    void list.current?.scrollToOffset({ offset: Math.max(0, edge - height), animated: false });
  };
}
