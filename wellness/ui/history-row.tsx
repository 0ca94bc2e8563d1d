import { router } from "expo-router";
import { StyleSheet, Text, useWindowDimensions, View } from "react-native";

import { describeHistoryItem } from "../scan-history";
import { toneColor } from "../verdict-wording";
import type { ScanHistoryItem } from "../wellness-api";

import { localMidnight } from "@/shell/text/calendar";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";
import { useEachMinute } from "@/shell/use-each-minute";

/** With less than that beside it, the verdict stands below. */
const TEXT_ROOM = 140;

/** One check. With a barcode it can be made again, by the rules that the member has by now. */
export function HistoryRow({ item }: { item: ScanHistoryItem }) {
  const { colors } = useTheme();
  const { fontScale } = useWindowDimensions();
  const { barcode } = item;
  const today = useEachMinute(() => localMidnight(new Date()).getTime());
  const { title, subtitle, verdict, tone, accessibilityLabel } = describeHistoryItem(item, new Date(today));
  const checkAgain = () => {
    if (!barcode) return;
    router.push({ pathname: "/wellness/result/[barcode]", params: { barcode, kind: "manual" } });
  };
  return (
    <Touchable
      aria-label={accessibilityLabel}
      disabled={!barcode}
      onPress={checkAgain}
      style={[styles.row, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}
    >
      <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.content}>
        <View style={[styles.text, { flexBasis: TEXT_ROOM * fontScale }]}>
          <Text numberOfLines={2} style={[styles.title, { color: colors.text0 }]}>
            {title}
          </Text>
          <Text style={[styles.subtitle, { color: colors.text1 }]}>{subtitle}</Text>
        </View>
        <Text style={[styles.verdict, { color: toneColor(tone, colors, colors.text1) }]}>{verdict}</Text>
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: hitTarget,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  content: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", columnGap: 12, rowGap: 4 },
  text: { flexGrow: 1, flexShrink: 1, gap: 4 },
  title: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 21 },
  subtitle: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  verdict: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
});
