import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from "react";
import { Modal, Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { closeWithOthers } from "./open-overlays";
import { useTheme } from "./use-theme";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

export type OverlayProps = {
  visible: boolean;
  /** What it is about, for a screen reader. */
  label?: string;
  /** The backdrop and the system's back action ask for it. */
  onClose: () => void;
  children: ReactNode;
};

/** Dims the screen behind what it holds. */
export function Overlay({
  visible,
  label,
  onClose,
  closeLabel,
  style,
  children,
}: OverlayProps & { closeLabel: string; style: StyleProp<ViewStyle> }) {
  const { colors } = useTheme();
  // While it fades out its owner may already have dropped what it showed.
  const [shown, setShown] = useState(children);
  if (visible && shown !== children) setShown(children);
  // The second half of a double press must not close what the first one opened.
  const openedAt = useRef(0);
  useEffect(() => {
    if (visible) openedAt.current = performance.now();
  }, [visible]);
  const close = useEffectEvent(onClose);
  useEffect(() => (visible ? closeWithOthers(() => close()) : undefined), [visible]);

  function pressBackdrop(): void {
    if (performance.now() - openedAt.current >= DOUBLE_PRESS_MS) onClose();
  }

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
        <Pressable
          role="button"
          aria-label={closeLabel}
          onPress={pressBackdrop}
          style={[StyleSheet.absoluteFill, { backgroundColor: colors.scrim }]}
        />
        {visible ? children : shown}
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
