/*
 * Draws a progress bar with a text and the percent beneath it. The bar's width, the value for a
 * screen reader and the written number come from the same `percent`, so they agree.
 */
import { StyleSheet, Text, View } from "react-native";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  /** What the bar measures, for a screen reader. */
  label: string;
  /** Stands before the percent. */
  text: string;
  /**
   * Used as it stands, without clamping, so the caller keeps it within 0 to 100, as `percentOf`
   * does.
   */
  percent: number;
  tone: "magenta" | "cyan";
};

export function UpdateProgress({ label, text, percent, tone }: Props) {
  const { colors } = useTheme();
  return (
    <>
      <View
        accessible
        role="progressbar"
        aria-label={label}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={percent}
        style={[styles.track, { backgroundColor: colors.bg2 }]}
      >
        <View style={[styles.bar, { width: `${percent}%`, backgroundColor: colors[tone] }]} />
      </View>
      <Text accessibilityLiveRegion="polite" style={[styles.text, { color: colors.text1 }]}>
        {`${text} ${percent} %`}
      </Text>
    </>
  );
}

/**
 * Tabular figures are equally wide, which keeps the text from shifting while the percent counts
 * up.
 */
const styles = StyleSheet.create({
  track: { height: 8, borderRadius: 4, overflow: "hidden" },
  bar: { height: 8, borderRadius: 4 },
  text: { fontFamily: fonts.bodyMedium, fontSize: 14, lineHeight: 20, fontVariant: ["tabular-nums"] },
});
