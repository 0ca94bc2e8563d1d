import { StyleSheet, Text, View } from "react-native";

import { CloseButton } from "../../ui/close-button";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { title: string; text: string; closeLabel: string; onClose: () => void };

/** What the text in the field refers to, with a cross that takes it away. */
export function ComposerBanner({ title, text, closeLabel, onClose }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.banner}>
      <View style={[styles.texts, { borderStartColor: colors.magenta }]}>
        <Text numberOfLines={1} style={[styles.title, { color: colors.text0 }]}>
          {title}
        </Text>
        <Text numberOfLines={1} style={[styles.text, { color: colors.text1 }]}>
          {text}
        </Text>
      </View>
      <CloseButton label={closeLabel} onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  banner: { flexDirection: "row", alignItems: "center", gap: 8 },
  texts: { flex: 1, marginStart: 4, paddingStart: 10, borderStartWidth: 3 },
  title: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
  text: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
