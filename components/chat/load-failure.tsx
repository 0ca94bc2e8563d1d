import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import { RetryButton } from "@/shell/ui/retry-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { message: string; retrying: boolean; onRetry: () => void; children?: ReactNode };

/** In the middle of a screen that has nothing else to show. */
export function LoadFailure({ message, retrying, onRetry, children }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.frame}>
      <Text role="alert" accessibilityLiveRegion="polite" style={[styles.text, { color: colors.text0 }]}>
        {message}
      </Text>
      <RetryButton busy={retrying} onPress={onRetry} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, alignItems: "center", justifyContent: "center", gap: 16, padding: 32 },
  text: { maxWidth: 320, fontFamily: fonts.body, fontSize: 15, lineHeight: 22, textAlign: "center" },
});
