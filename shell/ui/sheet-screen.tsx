import { useNavigation } from "expo-router";
import type { PropsWithChildren } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { Sheet, sheetFrame } from "./bottom-sheet";
import { PressArea } from "./press-area";
import { useTheme } from "./use-theme";

/** A screen of its own that covers no more of the one before it than it needs. */
export function SheetScreen({ children }: PropsWithChildren) {
  const { colors } = useTheme();
  const { top } = useSafeAreaInsets();
  const navigation = useNavigation();
  // Once, or the screen beneath would go as well.
  const close = () => {
    if (navigation.isFocused()) navigation.goBack();
  };
  return (
    <View style={[styles.fill, sheetFrame, { paddingTop: top + 24 }]}>
      <PressArea
        role="button"
        aria-label="Закрыть"
        onPress={close}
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
