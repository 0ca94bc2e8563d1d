import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { FormFooter } from "./form-footer";
import { PersonKeyboardAwareScroll } from "./keyboard";

import { KeyboardStickyView } from "@/platform/keyboard";

const FOOTER_HEIGHT = 72;

type Props = {
  /** For what stands or appears under a field while it is written in. */
  roomBelowField: number;
  /** What keeps the form from being sent. */
  message: string | null;
  /** The form's main button. */
  footer: ReactNode;
  children: ReactNode;
};

/** A form that scrolls above its main button. The button rises with the keyboard. */
export function FormPage({ roomBelowField, message, footer, children }: Props) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={styles.fill}>
      <PersonKeyboardAwareScroll
        bottomOffset={roomBelowField + FOOTER_HEIGHT}
        style={styles.fill}
        contentContainerStyle={styles.form}
      >
        {children}
      </PersonKeyboardAwareScroll>
      <KeyboardStickyView spareHeight={bottom}>
        <FormFooter message={message}>{footer}</FormFooter>
      </KeyboardStickyView>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  form: { gap: 24, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 24 },
});
