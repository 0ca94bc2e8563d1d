import { useState, type ReactNode } from "react";
import { Animated, StyleSheet, Text, View, type ViewProps, type ViewStyle } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { Overlay, type OverlayProps } from "./overlay";
import { SheetHandle } from "./sheet-handle";
import { fonts, hitTarget } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

type Props = OverlayProps & {
  /** A copy of what the menu is about, which the menu may cover. It stands above the menu and takes no presses. */
  about?: ReactNode;
};

/** A menu along the bottom edge of the dimmed screen. */
export function BottomSheet({ about, children, ...overlay }: Props) {
  const { top } = useSafeAreaInsets();
  return (
    <Overlay {...overlay} closeLabel="Закрыть меню" style={[sheetFrame, { paddingTop: top + 12 }]}>
      {about ? (
        <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.about}>
          {about}
        </View>
      ) : null}
      <Sheet onPulledAway={overlay.onClose}>{children}</Sheet>
    </Overlay>
  );
}

type SheetProps = Pick<ViewProps, "style" | "children"> & { onPulledAway: () => void };

/** What lies along the bottom edge. It stands in a `sheetFrame`. */
export function Sheet({ style, children, onPulledAway }: SheetProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const [pulled] = useState(() => new Animated.Value(0));
  const place = { paddingBottom: bottom + 12, transform: [{ translateY: pulled }] };
  return (
    <Animated.View aria-modal style={[styles.sheet, { backgroundColor: colors.bg1 }, place, style]}>
      <SheetHandle pulled={pulled} onPulledAway={onPulledAway} />
      {children}
    </Animated.View>
  );
}

type RowProps = { label: string; onPress: () => void; destructive?: boolean };

export function SheetRow({ label, onPress, destructive = false }: RowProps) {
  const { colors } = useTheme();
  return (
    <Touchable aria-label={label} onPress={onPress} style={styles.row}>
      {destructive ? <View style={[styles.dot, { backgroundColor: colors.magenta }]} /> : null}
      <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
    </Touchable>
  );
}

export const sheetFrame: ViewStyle = { alignItems: "center", justifyContent: "flex-end" };

const styles = StyleSheet.create({
  about: {
    width: "100%",
    maxWidth: 480,
    maxHeight: 280,
    flexShrink: 1,
    marginBottom: 12,
    paddingHorizontal: 12,
    overflow: "hidden",
    pointerEvents: "none",
  },
  sheet: {
    width: "100%",
    maxWidth: 480,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
  },
  row: {
    minHeight: hitTarget + 4,
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    paddingHorizontal: 24,
    paddingVertical: 10,
  },
  dot: { width: 8, height: 8, borderRadius: 4 },
  label: { flexShrink: 1, fontFamily: fonts.bodyMedium, fontSize: 16, lineHeight: 22 },
});
