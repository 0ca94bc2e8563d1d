import type { PropsWithChildren } from "react";
import { StyleSheet, View } from "react-native";
import { SafeAreaInsetsContext, useSafeAreaInsets } from "react-native-safe-area-context";

import { OFFLINE_BANNER_TEXT } from "@/shell/connectivity/connectivity";
import { CentredText } from "@/shell/ui/centred-text";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Puts the offline banner above everything; what lies under it need not clear the status bar again. */
export function OfflineBannerFrame({ visible, children }: PropsWithChildren<{ visible: boolean }>) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  return (
    <View style={styles.fill}>
      {visible ? (
        <View
          role="alert"
          accessibilityLiveRegion="polite"
          style={[
            styles.banner,
            {
              paddingTop: insets.top + 8,
              backgroundColor: colors.bg1,
              borderBottomColor: colors.glassBorder,
            },
          ]}
        >
          <CentredText style={[styles.text, { color: colors.text0 }]}>{OFFLINE_BANNER_TEXT}</CentredText>
        </View>
      ) : null}
      <SafeAreaInsetsContext value={visible ? { ...insets, top: 0 } : insets}>
        <View style={styles.fill}>{children}</View>
      </SafeAreaInsetsContext>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  banner: { paddingHorizontal: 16, paddingBottom: 8, borderBottomWidth: StyleSheet.hairlineWidth },
  text: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
});
