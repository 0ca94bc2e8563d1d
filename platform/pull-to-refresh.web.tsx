import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from "react";
import { ActivityIndicator, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import type { PullToRefreshProps } from "./pull-to-refresh";

const TRIGGER_PX = 72;
const INDICATOR_PX = 48;

/**
 * React Native's scrolling views put themselves inside their refresh control, so the pull is watched from around
 * them; others hold it at the top of their content.
 */
export function PullToRefresh({
  refreshing,
  onRefresh,
  progressViewOffset = 0,
  color,
  style,
  children,
}: PullToRefreshProps & { style?: StyleProp<ViewStyle>; children?: ReactNode }) {
  const frame = useRef<View>(null);
  const isAround = children !== undefined;
  const [pulled, setPulled] = useState(0);
  const release = useEffectEvent((distance: number) => {
    if (distance >= TRIGGER_PX && !refreshing) onRefresh?.();
  });

  useEffect(() => {
    const node: unknown = frame.current;
    const touched = node instanceof HTMLElement && (isAround ? node : node.parentElement);
    if (!touched) return;
    const scroller = () => (isAround ? touched.lastElementChild : touched);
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
    touched.addEventListener("touchstart", start, { passive: true });
    touched.addEventListener("touchmove", move, { passive: true });
    touched.addEventListener("touchend", end);
    touched.addEventListener("touchcancel", end);
    return () => {
      touched.removeEventListener("touchstart", start);
      touched.removeEventListener("touchmove", move);
      touched.removeEventListener("touchend", end);
      touched.removeEventListener("touchcancel", end);
    };
  }, [isAround]);

  const shown = refreshing ? 1 : pulled / TRIGGER_PX;
  return (
    <View ref={frame} style={isAround && [style, styles.frame]}>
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
