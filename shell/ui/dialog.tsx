import { useState, type ReactNode } from "react";
import { Modal, Pressable, ScrollView, StyleSheet, Text, View } from "react-native";

import { ButtonLabel } from "./button-label";
import { fonts, hitTarget, pressedStyle, radius, ripple, type ThemeColors } from "./theme";
import { useTheme } from "./use-theme";

type DialogProps = {
  visible: boolean;
  /** What the dialog is about, for a screen reader. */
  label: string;
  /** The backdrop and the system's back action ask for it. */
  onClose: () => void;
  children: ReactNode;
};

/** A card in the middle of the dimmed screen. */
export function Dialog({ visible, label, onClose, children }: DialogProps) {
  const { colors } = useTheme();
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
      <View style={styles.frame}>
        <Pressable
          role="button"
          aria-label="Закрыть"
          onPress={onClose}
          style={[StyleSheet.absoluteFill, { backgroundColor: colors.scrim }]}
        />
        <View
          role="alert"
          aria-modal
          style={[styles.card, { backgroundColor: colors.bg1, borderColor: colors.glassBorder }]}
        >
          {visible ? children : shown}
        </View>
      </View>
    </Modal>
  );
}

/** The words of a dialog; they scroll when large type leaves them too little room. */
export function DialogText({ title, message }: { title: string; message?: string }) {
  const { colors } = useTheme();
  return (
    <ScrollView style={styles.text} contentContainerStyle={styles.textContent}>
      <Text style={[styles.title, { color: colors.text0 }]}>{title}</Text>
      {message ? <Text style={[styles.message, { color: colors.text1 }]}>{message}</Text> : null}
    </ScrollView>
  );
}

export type DialogButtonPalette = { border: string; text: string };

/** Destructive answers stand out in the accent colour. */
export function confirmButtonPalette(destructive: boolean, colors: ThemeColors): DialogButtonPalette {
  return destructive
    ? { border: colors.magenta, text: colors.magenta }
    : { border: colors.glassBorder, text: colors.text0 };
}

type DialogButtonProps = {
  label: string;
  palette: DialogButtonPalette;
  onPress: () => void;
  disabled?: boolean;
  busy?: boolean;
  /** What a screen reader says in place of the label. */
  spokenLabel?: string;
};

export function DialogButton({
  label,
  palette,
  onPress,
  disabled = false,
  busy = false,
  spokenLabel = label,
}: DialogButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={spokenLabel}
      aria-busy={busy}
      disabled={disabled}
      onPress={onPress}
      android_ripple={ripple(palette.border)}
      style={({ pressed }) => [
        styles.button,
        { borderColor: palette.border },
        disabled ? !busy && styles.disabled : pressedStyle(pressed),
      ]}
    >
      <ButtonLabel label={label} busy={busy} color={palette.text} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24 },
  card: {
    width: "100%",
    maxWidth: 360,
    maxHeight: "100%",
    padding: 20,
    gap: 20,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  text: { flexGrow: 0, flexShrink: 1 },
  textContent: { gap: 8 },
  title: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  message: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  button: {
    flexGrow: 1,
    flexBasis: 0,
    minHeight: hitTarget,
    paddingHorizontal: 12,
    paddingVertical: 10,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  disabled: { opacity: 0.6 },
});
