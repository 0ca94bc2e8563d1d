/*
 * Wraps a page's title block and content in one keyboard-aware scroll view, so the heading scrolls
 * away with the rest. The safe-area insets go into the content's padding.
 */
import type { ReactNode } from "react";
import { StyleSheet } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { SectionHead, type SectionHeadProps } from "./section-head";

import { PersonKeyboardAwareScroll } from "@/shell/ui/keyboard";
import { useTheme } from "@/shell/ui/use-theme";

/** For the button under a field. */
const ROOM_BELOW_FIELD = 160;

type Props = SectionHeadProps & { children: ReactNode };

/** A page of this section that scrolls as a whole. */
export function SectionPage({ children, ...head }: Props) {
  // The insets are added to the page's own spacing: a top inset of 47 gives a padding of 67, and
  // without an inset 20 remains.
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  return (
    <PersonKeyboardAwareScroll
      bottomOffset={ROOM_BELOW_FIELD}
      style={{ backgroundColor: colors.bg0 }}
      contentContainerStyle={[styles.page, { paddingTop: top + 20, paddingBottom: bottom + 24 }]}
    >
      <SectionHead {...head} />
      {children}
    </PersonKeyboardAwareScroll>
  );
}

const styles = StyleSheet.create({ page: { gap: 16, paddingHorizontal: 16 } });
