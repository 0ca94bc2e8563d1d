import type { PropsWithChildren } from "react";
import { StyleSheet, Text } from "react-native";

import { Card } from "@/shell/ui/card";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** One subject of the profile: a card under its title. */
export function ProfileSection({ title, children }: PropsWithChildren<{ title: string }>) {
  const { colors } = useTheme();
  return (
    <Card style={styles.card}>
      {/* Read out as written: some voices spell capitals. */}
      <Text role="heading" aria-label={title} style={[styles.title, { color: colors.text1 }]}>
        {title}
      </Text>
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 20 },
  title: {
    fontFamily: fonts.bodyBold,
    fontSize: 13,
    lineHeight: 18,
    letterSpacing: 0.8,
    textTransform: "uppercase",
  },
});
