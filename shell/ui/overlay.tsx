import { useState, type ReactNode } from "react";
import { Modal, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { useClosedWithOthers } from "./open-overlays";
import { PressArea } from "./press-area";
import { useTheme } from "./use-theme";

export type OverlayProps = {
  visible: boolean;
  /** What it is about, for a screen reader. */
  label?: string;
  /** The backdrop and the system's back action ask for it. */
  onClose: () => void;
  /** No press has opened it. */
  comesByItself?: boolean;
  children: ReactNode;
};

/** Dims the screen behind what it holds. */
export function Overlay({
  visible,
  label,
  onClose,
  comesByItself = false,
  closeLabel,
  style,
  children,
}: OverlayProps & { closeLabel: string; style: StyleProp<ViewStyle> }) {
  const { colors } = useTheme();
  // While it fades out its owner may already have dropped what it showed.
  const [shown, setShown] = useState(children);
  if (visible && shown !== children) setShown(children);
  // Most are never opened: until then a screen has nothing to draw for them.
  const [wasOpened, setWasOpened] = useState(visible);
  if (visible && !wasOpened) setWasOpened(true);
  useClosedWithOthers(visible, onClose);

  if (!wasOpened) return null;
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
      <View style={[styles.fill, style]}>
        {/* A browser's keys go to the first that takes them: whoever is typing would close it unread. */}
        {comesByItself ? <View tabIndex={-1} style={styles.quiet} /> : null}
        <PressArea
          role="button"
          aria-label={closeLabel}
          onPress={onClose}
          style={[StyleSheet.absoluteFill, { backgroundColor: colors.scrim }]}
        />
        {visible ? children : shown}
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  // A browser draws its own ring in whatever width it likes.
  quiet: { outlineStyle: "solid", outlineWidth: 0 },
});
