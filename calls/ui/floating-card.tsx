/*
 * Supplies the frame that holds floating cards and the card itself. The frame is pinned to one
 * edge, at a distance worked out from the current path, the safe area and, at the bottom, the mini
 * player; the cards only bring colours and shape.
 */
import { usePathname } from "expo-router";
import type { PropsWithChildren } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { overlayBottomOffset, overlayTopOffset } from "../overlay-placement";

import { MINI_PLAYER_HEIGHT, useMiniPlayerShown } from "@/media/ui/mini-player";
import { radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Where cards lie above every screen, one below the other, clear of its header and of the bars below it. */
export function FloatingCards({ edge, children }: PropsWithChildren<{ edge: "top" | "bottom" }>) {
  const pathname = usePathname();
  const { top, bottom } = useSafeAreaInsets();
  // The hook runs for both edges, though only the bottom one uses the height; it is 0 while the
  // player is hidden.
  const playerBar = useMiniPlayerShown() ? MINI_PLAYER_HEIGHT : 0;
  const place =
    edge === "top"
      ? { top: overlayTopOffset(pathname, top) + 10 }
      : { bottom: overlayBottomOffset(pathname, bottom, playerBar) + 16 };
  return <View style={[styles.frame, place]}>{children}</View>;
}

export function FloatingCard({ children }: PropsWithChildren) {
  const { colors } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: colors.bg1, borderColor: colors.glassBorder }]}>
      {children}
    </View>
  );
}

/**
 * With "box-none" the empty parts of the frame let touches through to the screen below. In a
 * window 800 wide the frame gets 776 and a card stops at 560, centred.
 */
const styles = StyleSheet.create({
  frame: {
    position: "absolute",
    left: 12,
    right: 12,
    zIndex: 1000,
    elevation: 32,
    alignItems: "center",
    gap: 8,
    pointerEvents: "box-none",
  },
  card: {
    width: "100%",
    maxWidth: 560,
    borderWidth: 1,
    borderRadius: radius.md,
    boxShadow: "0 6px 24px rgba(10, 6, 20, 0.28)",
    overflow: "hidden",
  },
});
