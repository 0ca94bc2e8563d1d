import { ScrollView, StyleSheet, Text, View } from "react-native";

import { Button, neutralPalette, type ButtonPalette, type ButtonProps } from "./button";
import { Overlay, type OverlayProps } from "./overlay";
import { PressGuard } from "./press-guard";
import { fonts, radius, type ThemeColors } from "./theme";
import { useTheme } from "./use-theme";

type DialogProps = OverlayProps & { label: string };

/** A card in the middle of the dimmed screen. */
export function Dialog({ children, ...overlay }: DialogProps) {
  const { colors } = useTheme();
  return (
    <Overlay {...overlay} closeLabel="Закрыть" style={styles.frame}>
      <View
        role="alert"
        aria-modal
        style={[styles.card, { backgroundColor: colors.bg1, borderColor: colors.glassBorder }]}
      >
        {children}
      </View>
      {/* Whoever is writing or scrolling as it comes would close it unread. */}
      {overlay.comesByItself ? <PressGuard onTop="dialog" before={false} /> : null}
    </Overlay>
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

/** Destructive answers stand out in the accent colour. */
export function confirmButtonPalette(destructive: boolean, colors: ThemeColors): ButtonPalette {
  return destructive ? { border: colors.magenta, text: colors.magenta } : neutralPalette(colors);
}

type AnswerProps = Omit<ButtonProps, "style"> & { destructive?: boolean };

/** One of the answers, which share the width. */
export function DialogButton({ destructive = false, ...rest }: AnswerProps) {
  const { colors } = useTheme();
  return <Button {...rest} palette={confirmButtonPalette(destructive, colors)} style={styles.button} />;
}

const styles = StyleSheet.create({
  frame: { alignItems: "center", justifyContent: "center", padding: 24 },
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
  button: { flexGrow: 1, flexBasis: 0, paddingHorizontal: 12 },
});
