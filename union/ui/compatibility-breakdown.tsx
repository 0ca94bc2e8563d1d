import { StyleSheet, Text, View } from "react-native";

import { CRITERION_LABELS } from "../labels";
import type { Compatibility } from "../records";
import { useToneColors, type Tone } from "./tone";

import { fonts } from "@/shell/ui/theme";

type Props = { compatibility: Compatibility; tone: Tone };

/** What the compatibility is made of, each criterion as one thing for a screen reader. */
export function CompatibilityBreakdown({ compatibility, tone }: Props) {
  const colors = useToneColors(tone);
  return (
    <View style={styles.rows}>
      {compatibility.breakdown.map(({ criterion, score, weight }) => {
        const label = CRITERION_LABELS[criterion];
        const share = Math.min(100, Math.max(0, score));
        return (
          <View
            key={criterion}
            accessible
            aria-label={`${label}: ${score}%, вес критерия ${weight}%`}
            style={styles.row}
          >
            <View style={styles.head}>
              <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
              <Text style={[styles.score, { color: colors.text0 }]}>{`${score}%`}</Text>
            </View>
            <View style={[styles.bar, { backgroundColor: colors.bg2 }]}>
              <View style={[styles.bar, { width: `${share}%`, backgroundColor: colors.magenta }]} />
            </View>
            <Text style={[styles.weight, { color: colors.text1 }]}>{`Вес критерия — ${weight}%`}</Text>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { gap: 12 },
  row: { gap: 4 },
  head: { flexDirection: "row", alignItems: "baseline", justifyContent: "space-between", gap: 8 },
  label: { flexShrink: 1, fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  score: { fontFamily: fonts.monoSemiBold, fontSize: 14, lineHeight: 20 },
  bar: { height: 6, borderRadius: 3 },
  weight: { fontFamily: fonts.body, fontSize: 12, lineHeight: 17 },
});
