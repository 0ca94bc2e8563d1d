import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { useSignInReturn } from "@/account/use-sign-in-return";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { WebPortalButton } from "@/shell/ui/web-portal-button";

/** Where the sign-in page sends the member back to. */
export default function AuthReturnScreen() {
  const { colors } = useTheme();
  useSignInReturn();
  return (
    <View style={[styles.screen, { backgroundColor: colors.bg0 }]}>
      <WebPortalButton />
      <ActivityIndicator size="large" color={colors.magenta} />
      <Text accessibilityLiveRegion="polite" style={[styles.text, { color: colors.text1 }]}>
        Завершаем вход…
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: "center", justifyContent: "center", gap: 16, padding: 24 },
  text: { fontFamily: fonts.bodyMedium, fontSize: 17, lineHeight: 24, textAlign: "center" },
});
