import { useState, type ReactNode } from "react";
import { Modal, Pressable, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { fonts, hitTarget, pressedStyle, ripple } from "./theme";
import { useTheme } from "./use-theme";

type SheetProps = {
  visible: boolean;
  /** What the sheet is about, for a screen reader. */
  label?: string;
  /** The backdrop and the system's back action ask for it. */
  onClose: () => void;
  children: ReactNode;
};

/** A menu along the bottom edge of the dimmed screen. */
export function BottomSheet({ visible, label, onClose, children }: SheetProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  // While it fades out its owner may already have dropped what it showed.
  const [shown, setShown] = useState(children);
  if (visible && shown !== children) setShown(children);
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      animationType="fade"
      visible={visible}
      onRequestClose={onClose}
      aria-label={label}
    >
      <Pressable
        role="button"
        aria-label="Закрыть меню"
        onPress={onClose}
        style={[styles.backdrop, { backgroundColor: colors.scrim }]}
      />
      <View aria-modal style={[styles.sheet, { backgroundColor: colors.bg1, paddingBottom: bottom + 12 }]}>
        <View style={[styles.handle, { backgroundColor: colors.text2 }]} />
        {visible ? children : shown}
      </View>
    </Modal>
  );
}

type RowProps = { label: string; onPress: () => void; destructive?: boolean };

export function SheetRow({ label, onPress, destructive = false }: RowProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={onPress}
      android_ripple={ripple(colors.glassBorder)}
      style={({ pressed }) => [styles.row, pressedStyle(pressed)]}
    >
      {destructive ? <View style={[styles.dot, { backgroundColor: colors.magenta }]} /> : null}
      <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  backdrop: { ...StyleSheet.absoluteFill },
  sheet: {
    width: "100%",
    maxWidth: 480,
    marginTop: "auto",
    alignSelf: "center",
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
