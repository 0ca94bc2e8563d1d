/*
 * Lists the given hints under a heading, in a polite live region so that a screen reader can
 * announce hints added later.
 */
import { StyleSheet, Text, View } from "react-native";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** What to try when a code won't be read. */
export function ScanHelp({ hints }: { hints: readonly string[] }) {
  const { colors } = useTheme();
  // Each hint's text is its key, so the texts in one list must differ. The heading is drawn even
  // for an empty list, so the caller checks the length first.
  return (
    <View aria-live="polite" style={styles.help}>
      <Text style={[styles.title, { color: colors.text0 }]}>Код не читается? Попробуйте:</Text>
      {hints.map((hint) => (
        <Text key={hint} style={[styles.hint, { color: colors.text1 }]}>
          • {hint}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  help: { gap: 4 },
  title: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
  hint: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
