import { StyleSheet, Text, View } from "react-native";

import { UnionButton } from "../../ui/union-button";
import { backToFeed } from "../back-to-feed";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Takes the place of a complaint that was sent. */
export function ReportThanks() {
  const { colors } = useTheme();
  return (
    <View style={styles.page}>
      <Text role="alert" accessibilityLiveRegion="polite" style={[styles.title, { color: colors.text0 }]}>
        Жалоба отправлена
      </Text>
      <Text style={[styles.text, { color: colors.text1 }]}>
        Администрация её рассмотрит. Человек не узнает, кто пожаловался.
      </Text>
      <UnionButton label="Вернуться" onPress={backToFeed} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: 16, paddingHorizontal: 16, paddingTop: 12 },
  title: { fontFamily: fonts.displayBold, fontSize: 20, lineHeight: 28 },
  text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
