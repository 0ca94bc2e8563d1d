import { Stack } from "expo-router";
import type { ReactNode } from "react";
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { useWayBack } from "../../back-to-services";

import { Button } from "@/shell/ui/button";
import { InlineError } from "@/shell/ui/inline-error";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  title: string;
  error: string | null;
  loading: boolean;
  reload: () => void;
  children?: ReactNode;
};

/** What the browser's pages of the work service have around what they show. Phones have `work-screen`. */
export function WorkPage({ title, error, loading, reload, children }: Props) {
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const goBack = useWayBack();
  return (
    <>
      <Stack.Screen options={{ title }} />
      <ScrollView
        style={[styles.screen, { backgroundColor: colors.bg0 }]}
        contentContainerStyle={[styles.content, { paddingTop: top + 12, paddingBottom: bottom + 24 }]}
      >
        <View style={styles.buttons}>
          <Button label="← Назад" spokenLabel="Назад" onPress={goBack} />
          <Button label="Обновить" onPress={reload} />
        </View>
        <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
          {title}
        </Text>
        {error !== null ? (
          <InlineError message={error} />
        ) : loading ? (
          <ActivityIndicator accessibilityLabel="Загрузка" color={colors.magenta} style={styles.spinner} />
        ) : (
          children
        )}
      </ScrollView>
    </>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { paddingHorizontal: 16, gap: 12 },
  buttons: { flexDirection: "row", justifyContent: "space-between", gap: 12 },
  title: { marginTop: 4, fontFamily: fonts.displayBold, fontSize: 24, lineHeight: 32 },
  spinner: { marginTop: 24 },
});
