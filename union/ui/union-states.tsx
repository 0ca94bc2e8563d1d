import type { ReactNode } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";

import { Card } from "@/shell/ui/card";
import { CentredText } from "@/shell/ui/centred-text";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** What a matchmaking screen shows until it has something of its own. The label is for screen readers. */
export function UnionLoading({ label }: { label: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.middle}>
      <ActivityIndicator size="large" accessibilityLabel={label} color={colors.magenta} />
    </View>
  );
}

/** An empty list, with the way out of it. */
export function UnionEmpty({ text, children }: { text: string; children?: ReactNode }) {
  const { colors } = useTheme();
  return (
    <Card style={styles.empty}>
      <CentredText style={[styles.text, { color: colors.text1 }]}>{text}</CentredText>
      {children}
    </Card>
  );
}

export const UNION_GRID = { gap: 8, margin: 16 } as const;

/** The first rows of the candidates' grid, `size` being the side of a tile. */
export function UnionGridSkeleton({ size, columns }: { size: number; columns: 2 | 3 }) {
  const { colors } = useTheme();
  return (
    <View accessible role="progressbar" aria-label="Загружаем анкеты" style={styles.grid}>
      {Array.from({ length: columns * 3 }, (_, index) => (
        <View
          key={index}
          style={{ width: size, height: size, borderRadius: radius.md, backgroundColor: colors.bg2 }}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: "center", justifyContent: "center", gap: 12, padding: 24 },
  text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
  empty: { gap: 12, marginHorizontal: 16 },
  grid: {
    flexDirection: "row",
    flexWrap: "wrap",
    gap: UNION_GRID.gap,
    paddingHorizontal: UNION_GRID.margin,
  },
});
