import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { Overlay, type OverlayProps } from "./overlay";
import { fonts, hitTarget } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

/** A menu along the bottom edge of the dimmed screen. */
export function BottomSheet({ children, ...overlay }: OverlayProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  return (
    <Overlay {...overlay} closeLabel="Закрыть меню" style={styles.frame}>
      <View aria-modal style={[styles.sheet, { backgroundColor: colors.bg1, paddingBottom: bottom + 12 }]}>
        <View style={[styles.handle, { backgroundColor: colors.text2 }]} />
        {children}
      </View>
    </Overlay>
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

const styles = StyleSheet.create({
  frame: { alignItems: "center", justifyContent: "flex-end" },
  sheet: {
    width: "100%",
    maxWidth: 480,
    paddingTop: 8,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
  },
  handle: { width: 36, height: 4, marginBottom: 8, alignSelf: "center", borderRadius: 2, opacity: 0.5 },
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
