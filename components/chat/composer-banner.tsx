import { StyleSheet, Text, View } from "react-native";

import { CloseButton } from "./close-button";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  title: string;
  text: string;
  /** The text is the member's own: it stands there in full, to be copied. */
  whole?: boolean;
  closeLabel: string;
  onClose: () => void;
};

/** A line above the message field, with a cross that takes it away. */
export function ComposerBanner({ title, text, whole = false, closeLabel, onClose }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.banner}>
      <View style={[styles.texts, { borderStartColor: whole ? colors.warning : colors.magenta }]}>
        <Text numberOfLines={1} style={[styles.title, { color: whole ? colors.warning : colors.text0 }]}>
          {title}
        </Text>
        <Text
          selectable={whole}
          numberOfLines={whole ? undefined : 1}
          style={[styles.text, { color: whole ? colors.text0 : colors.text1 }]}
        >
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
