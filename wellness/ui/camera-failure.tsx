import { StyleSheet, Text, View } from "react-native";

import { RetryButton } from "@/shell/ui/retry-button";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { onRetry: () => void; /** What works meanwhile. */ advice?: string };

/** In the middle of a camera screen whose camera didn't start or was taken away. */
export function CameraFailure({ onRetry, advice }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.layer}>
      <View
        role="alert"
        aria-live="polite"
        style={[styles.card, { backgroundColor: colors.bg1, borderColor: colors.danger }]}
      >
        <Text style={[styles.title, { color: colors.text0 }]}>Камера не работает</Text>
        <Text style={[styles.text, { color: colors.text1 }]}>
          Возможно, её заняло другое приложение. Закройте его и включите камеру снова.
          {advice ? ` ${advice}` : ""}
        </Text>
        <RetryButton label="Включить камеру" onPress={onRetry} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1, alignItems: "center", justifyContent: "center", padding: 16 },
  card: { maxWidth: 340, gap: 12, padding: 18, borderWidth: 1, borderRadius: radius.md },
  title: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24, textAlign: "center" },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20, textAlign: "center" },
});
