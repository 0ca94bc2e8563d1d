import { useNavigation } from "expo-router";
import { useState, type PropsWithChildren } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { Sheet, sheetFrame } from "./bottom-sheet";
import { useTheme } from "./use-theme";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

/** A screen of its own that covers no more of the one before it than it needs. */
export function SheetScreen({ children }: PropsWithChildren) {
  const { colors } = useTheme();
  const { top } = useSafeAreaInsets();
  const navigation = useNavigation();
  const [openedAt] = useState(() => performance.now());
  // Once, or the screen beneath would go as well.
  const close = () => {
    if (navigation.isFocused()) navigation.goBack();
  };
  // The second half of a double press must not close what the first one opened.
  const pressBackdrop = () => {
    if (performance.now() - openedAt >= DOUBLE_PRESS_MS) close();
  };
  return (
    <View style={[styles.fill, sheetFrame, { paddingTop: top + 24 }]}>
      <Pressable
        role="button"
        aria-label="Закрыть"
        onPress={pressBackdrop}
        style={[StyleSheet.absoluteFill, { backgroundColor: colors.scrim }]}
      />
      <Sheet onPulledAway={close} style={styles.sheet}>
        <ScrollView contentContainerStyle={styles.content}>{children}</ScrollView>
      </Sheet>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  sheet: { flexShrink: 1 },
  content: { paddingHorizontal: 24, paddingTop: 12, paddingBottom: 12, gap: 16 },
});
