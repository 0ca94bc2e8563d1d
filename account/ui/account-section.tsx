import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  title: string;
  /** What the section is about, in a sentence. */
  hint?: string;
  /** The accent marks what can't be undone for ever. */
  accent?: boolean;
  children?: ReactNode;
};

/** One of the account screen's subjects under its title. */
export function AccountSection({ title, hint, accent = false, children }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.section}>
      <View style={styles.intro}>
        <Text role="heading" style={[styles.title, { color: accent ? colors.magenta : colors.text0 }]}>
          {title}
        </Text>
        {hint ? <Text style={[styles.hint, { color: colors.text1 }]}>{hint}</Text> : null}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 12 },
  intro: { gap: 4 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  hint: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
