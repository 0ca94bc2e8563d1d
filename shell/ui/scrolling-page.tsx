import { createContext, use, useRef } from "react";
import { ScrollView, StyleSheet, View, type ScrollViewProps, type ViewStyle } from "react-native";

import { useTheme } from "./use-theme";

import { topOnScreen } from "@/platform/place-on-screen";

type PageMoves = {
  /** What stood so far down on the screen stands there again, whatever has come or gone above it. */
  putBack: (view: View | null, top: number) => void;
  /** Comes back to a view that is out of sight above. */
  reveal: (view: View | null) => void;
  /** For what the member was led here for. */
  bringToTop: (view: View | null) => void;
};

const Page = createContext<PageMoves>({
  putBack: () => undefined,
  reveal: () => undefined,
  bringToTop: () => undefined,
});
const REVEAL_MARGIN = 16;

/** A screen that scrolls as a whole, and whose parts can move it. */
export function ScrollingPage({ children, ...rest }: ScrollViewProps) {
  const { colors } = useTheme();
  const frame = useRef<View>(null);
  const scroller = useRef<ScrollView>(null);
  const offset = useRef(0);

  const scrollBy = (distance: number, animated: boolean) => {
    offset.current = Math.max(0, offset.current + distance);
    scroller.current?.scrollTo({ y: offset.current, animated });
  };
  const distanceFromTop = (view: View | null) => {
    const [top, start] = [topOnScreen(view), topOnScreen(frame.current)];
    return top === null || start === null ? null : top - start;
  };
  const moves: PageMoves = {
    putBack(view, top) {
      const now = topOnScreen(view);
      if (now !== null && now !== top) scrollBy(now - top, false);
    },
    reveal(view) {
      const distance = distanceFromTop(view);
      if (distance !== null && distance < 0) scrollBy(distance - REVEAL_MARGIN, true);
    },
    bringToTop(view) {
      const distance = distanceFromTop(view);
      if (distance !== null) scrollBy(distance - REVEAL_MARGIN, true);
    },
  };
  return (
    <View ref={frame} style={[styles.fill, { backgroundColor: colors.bg0 }]}>
      <ScrollView
        {...rest}
        ref={scroller}
        style={unanchored}
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => {
          offset.current = nativeEvent.contentOffset.y;
        }}
      >
        <Page value={moves}>{children}</Page>
      </ScrollView>
    </View>
  );
}

/** How a part moves the page that it stands on. */
export function usePage(): PageMoves {
  return use(Page);
}

/** A browser would put things back as well, and the page would end up beside the place. */
const unanchored: ViewStyle & { overflowAnchor: "none" } = { overflowAnchor: "none" };

const styles = StyleSheet.create({ fill: { flex: 1 } });
