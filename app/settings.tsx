import { Stack } from "expo-router";
import { ScrollView, StyleSheet } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { HomeSectionsSettings } from "@/chat/ui/home-sections-settings";
import { useTheme } from "@/shell/ui/use-theme";

export default function SettingsScreen() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Настройки" }} />
      <ScrollView
        style={[styles.screen, { backgroundColor: colors.bg0 }]}
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
      >
        <HomeSectionsSettings />
      </ScrollView>
    </>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 }, content: { paddingTop: 16 } });
