import { StyleSheet, Text } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";

import { stalledCopy, type Connectivity } from "@/shell/connectivity/connectivity";
import { RetryButton } from "@/shell/ui/retry-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { connectivity: Connectivity; retrying: boolean; onRetry: () => void };

/** Shown while restoring the member's sign-in takes too long. */
export function StartupOfflineScreen({ connectivity, retrying, onRetry }: Props) {
  const { colors } = useTheme();
  const { title, body } = stalledCopy(connectivity);
  return (
    <SafeAreaView style={[styles.screen, { backgroundColor: colors.bg0 }]}>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        {title}
      </Text>
      <Text accessibilityLiveRegion="polite" style={[styles.body, { color: colors.text1 }]}>
        {body}
      </Text>
      <RetryButton onPress={onRetry} busy={retrying} />
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: "center", alignItems: "flex-start", padding: 24, gap: 16 },
  title: { fontFamily: fonts.displayBold, fontSize: 24, lineHeight: 32 },
  body: { fontFamily: fonts.body, fontSize: 16, lineHeight: 24 },
});
