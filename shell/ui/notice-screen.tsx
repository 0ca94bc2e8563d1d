import type { PropsWithChildren } from "react";
import { StyleSheet, Text, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";

import { fonts } from "./theme";
import { useTheme } from "./use-theme";

type Props = PropsWithChildren<{ title: string; body: string }>;

/** Stands in for a whole screen: what is the matter, and the buttons that lead on. */
export function NoticeScreen({ title, body, children }: Props) {
  const { colors } = useTheme();
  return (
    <SafeAreaView style={[styles.screen, { backgroundColor: colors.bg0 }]}>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        {title}
      </Text>
      <Text accessibilityLiveRegion="polite" style={[styles.body, { color: colors.text1 }]}>
        {body}
      </Text>
      <View style={styles.buttons}>{children}</View>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: "center", alignItems: "flex-start", padding: 24, gap: 16 },
  title: { fontFamily: fonts.displayBold, fontSize: 24, lineHeight: 32 },
  body: { fontFamily: fonts.body, fontSize: 16, lineHeight: 24 },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 12 },
});
