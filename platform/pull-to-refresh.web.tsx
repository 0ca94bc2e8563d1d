import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from "react";
import { ActivityIndicator, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import type { PullToRefreshProps } from "./pull-to-refresh";

const TRIGGER_PX = 72;
const INDICATOR_PX = 48;

/** The scrolling view puts itself inside its refresh control, so the pull is watched from around it. */
export function PullToRefresh({
  refreshing,
  onRefresh,
  progressViewOffset = 0,
  color,
  style,
  children,
}: PullToRefreshProps & { style?: StyleProp<ViewStyle>; children?: ReactNode }) {
  const frame = useRef<View>(null);
  const [pulled, setPulled] = useState(0);
  const release = useEffectEvent((distance: number) => {
    if (distance >= TRIGGER_PX && !refreshing) onRefresh?.();
  });

  useEffect(() => {
    const node: unknown = frame.current;
    if (!(node instanceof HTMLElement)) return;
    const scroller = () => node.lastElementChild;
    // The browser's own pull would load the whole page anew.
    const scrolling = scroller();
    if (scrolling instanceof HTMLElement) scrolling.style.overscrollBehaviorY = "contain";

    let startY: number | null = null;
    let distance = 0;
    const start = (event: TouchEvent) => {
      startY = (scroller()?.scrollTop ?? 0) <= 0 ? (event.touches[0]?.clientY ?? null) : null;
      distance = 0;
    };
    const move = (event: TouchEvent) => {
      if (startY === null) return;
      distance = Math.max(0, (event.touches[0]?.clientY ?? startY) - startY);
      setPulled(Math.min(distance, TRIGGER_PX));
    };
    const end = (event: TouchEvent) => {
      if (startY !== null && event.type === "touchend") release(distance);
      startY = null;
      setPulled(0);
    };
    node.addEventListener("touchstart", start, { passive: true });
    node.addEventListener("touchmove", move, { passive: true });
    node.addEventListener("touchend", end);
    node.addEventListener("touchcancel", end);
    return () => {
      node.removeEventListener("touchstart", start);
      node.removeEventListener("touchmove", move);
      node.removeEventListener("touchend", end);
      node.removeEventListener("touchcancel", end);
    };
  }, []);

  const shown = refreshing ? 1 : pulled / TRIGGER_PX;
  return (
    <View ref={frame} style={[style, styles.frame]}>
      {shown > 0 ? (
        <View
          style={[
            styles.indicator,
            {
              height: shown * INDICATOR_PX + progressViewOffset,
              paddingTop: progressViewOffset,
              opacity: shown,
            },
          ]}
        >
          <ActivityIndicator color={color} />
        </View>
      ) : null}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, overflow: "hidden" },
  indicator: { alignItems: "center", justifyContent: "center", overflow: "hidden" },
});
