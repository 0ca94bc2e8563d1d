/*
 * Shows an error text in a floating card and announces it at once to screen readers. The button to
 * the permission settings depends on the wording alone: it appears when the text contains
 * "настройках", in exactly that form and case. Whoever rewords such a message therefore also
 * decides whether the button is there.
 */
import { StyleSheet, Text, View } from "react-native";

import { FloatingCard } from "./floating-card";

import { openPermissionSettings } from "@/shell/permission-settings";
import { Button } from "@/shell/ui/button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Why there is no call, where no screen of it can tell. */
export function ErrorToast({ text }: { text: string }) {
  const { colors } = useTheme();
  return (
    <FloatingCard>
      <View role="alert" accessibilityLiveRegion="assertive" style={styles.content}>
        <Text style={[styles.text, { color: colors.text0 }]}>{text}</Text>
        {text.includes("настройках") ? (
          <Button
            label="Открыть настройки"
            spokenLabel="Открыть настройки приложения"
            onPress={() => void openPermissionSettings("к микрофону и камере")}
          />
        ) : null}
      </View>
    </FloatingCard>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, padding: 16 },
  text: { fontFamily: fonts.bodyMedium, fontSize: 15, lineHeight: 21 },
});
