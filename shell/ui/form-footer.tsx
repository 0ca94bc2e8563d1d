import type { PropsWithChildren } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { InlineError } from "./inline-error";
import { useTheme } from "./use-theme";

/** Holds a form's main button in sight, and what keeps the form from being sent. */
export function FormFooter({ message, children }: PropsWithChildren<{ message: string | null }>) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  return (
    <View
      style={[
        styles.footer,
        { borderTopColor: colors.glassBorder, backgroundColor: colors.bg0, paddingBottom: bottom + 12 },
      ]}
    >
      {message ? <InlineError message={message} /> : null}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { gap: 12, paddingHorizontal: 16, paddingTop: 12, borderTopWidth: 1 },
});
