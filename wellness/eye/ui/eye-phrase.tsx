import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from "react-native";

import type { EyeView } from "../eye-loop";
import { eyeModeInfo, phraseFontSize } from "../eye-rules";

import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

const SHARE_OF_SCREEN = 0.34;

function stateWord({ paused, looking }: EyeView, live: boolean): string {
  if (paused) return "на паузе";
  if (looking) return "смотрю";
  return live ? "слушаю" : "жду кнопку";
}

/** What was said last, in letters as large as it allows. */
export function EyePhrase({ view }: { view: EyeView }) {
  const { colors } = useTheme();
  const { height } = useWindowDimensions();
  const { title, announce, live } = eyeModeInfo(view.mode);
  const phrase = view.phrase || announce;
  return (
    <View
      style={[
        styles.card,
        { maxHeight: height * SHARE_OF_SCREEN, backgroundColor: colors.bg0, borderColor: colors.glassBorder },
      ]}
    >
      <Text style={[styles.state, { color: colors.text1 }]}>{`${title} · ${stateWord(view, live)}`}</Text>
      <ScrollView style={styles.scroller}>
        <Text style={[styles.phrase, phraseFontSize(phrase), { color: colors.text0 }]}>{phrase}</Text>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 6, padding: 16, borderWidth: 1, borderRadius: radius.md },
  state: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 20 },
  scroller: { flexGrow: 0, flexShrink: 1 },
  phrase: { fontFamily: fonts.bodyBold },
});
