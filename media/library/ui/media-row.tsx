/*
 * Lays out one pressable row for tracks and books alike: cover, title, further lines, then
 * whatever children the caller adds at the end. The texts take the width that the cover and the
 * children leave, and are cut off past two lines for the title and one for each of the others.
 */
import type { PropsWithChildren } from "react";
import { StyleSheet, Text, View } from "react-native";

import { MediaCover } from "../../ui/media-cover";

import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = PropsWithChildren<{
  /** Read out for the row as a whole. */
  label: string;
  hint: string;
  coverUrl: string | null;
  /**
   * Sets the row's least height too: 48 gives 48 + 20 = 68 and 56 gives 76, unless hitTarget is
   * the larger. Of those 20, the vertical padding takes 16.
   */
  coverSize: number;
  title: string;
  /**
   * Keyed by position, so two equal lines do not clash.
   */
  lines: readonly string[];
  onPress: () => void;
}>;

/** A piece or a book in a list: cover, name, what there is to know, and its mark at the end. */
export function MediaRow({ label, hint, coverUrl, coverSize, title, lines, onPress, children }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={label}
      accessibilityHint={hint}
      onPress={onPress}
      style={[styles.row, { minHeight: Math.max(hitTarget, coverSize) + 20 }]}
    >
      <MediaCover uri={coverUrl} size={coverSize} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={[styles.title, { color: colors.text0 }]}>
          {title}
        </Text>
        {lines.map((line, index) => (
          <Text key={index} numberOfLines={1} style={[styles.line, { color: colors.text1 }]}>
            {line}
          </Text>
        ))}
      </View>
      {children}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  texts: { flex: 1, gap: 2 },
  title: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 20 },
  line: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
