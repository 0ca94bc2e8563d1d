import { ScrollView, StyleSheet, Text } from "react-native";

import { openSpeechSettings } from "@/platform/speech";
import { showAlert } from "@/shell/alert";
import { Button } from "@/shell/ui/button";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

async function openSettings(): Promise<void> {
  try {
    await openSpeechSettings();
  } catch {
    showAlert({
      title: "Не получилось",
      message: "Откройте настройки сами и установите русский язык для синтеза речи.",
    });
  }
}

export function EyeVoiceWarning() {
  const { colors } = useTheme();
  return (
    <ScrollView
      style={[styles.card, { backgroundColor: colors.bg0, borderColor: colors.warning }]}
      contentContainerStyle={styles.content}
    >
      <Text style={[styles.text, { color: colors.text0 }]}>
        На телефоне нет русского голоса — ответы могут звучать с акцентом или не звучать вовсе. Установите
        русский язык в настройках синтеза речи.
      </Text>
      <Button label="Настройки синтеза речи" onPress={() => void openSettings()} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // Large letters on a small phone must not push the buttons out of the screen.
  card: { flexGrow: 0, flexShrink: 1, borderWidth: 1, borderRadius: radius.md },
  content: { gap: 10, padding: 14 },
  text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 21 },
});
