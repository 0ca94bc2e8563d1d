import { StyleSheet, Text, View } from "react-native";

import { fonts, hitTarget, radius } from "./theme";
import { Touchable } from "./touchable";
import { useRowShare } from "./use-row-share";
import { useTheme } from "./use-theme";

type Props<Key extends string> = {
  label: string;
  segments: readonly { key: Key; label: string }[];
  selected: NoInfer<Key>;
  onSelect: (key: Key) => void;
};

/** Tabs within a screen, each as wide as the next. */
export function SegmentedControl<Key extends string>({ label, segments, selected, onSelect }: Props<Key>) {
  const { colors } = useTheme();
  const share = useRowShare();
  return (
    <View role="tablist" aria-label={label} style={[styles.frame, { backgroundColor: colors.bg2 }]}>
      {segments.map((segment) => {
        const current = segment.key === selected;
        return (
          <Touchable
            key={segment.key}
            role="tab"
            aria-selected={current}
            onPress={() => onSelect(segment.key)}
            style={[
              styles.segment,
              share,
              current && { borderColor: colors.magenta, backgroundColor: colors.bg0 },
            ]}
          >
            <Text
              numberOfLines={2}
              maxFontSizeMultiplier={1.3}
              style={[
                styles.label,
                current ? [styles.selected, { color: colors.text0 }] : { color: colors.text1 },
              ]}
            >
              {segment.label}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flexDirection: "row", gap: 4, padding: 4, borderRadius: radius.md },
  segment: {
    minHeight: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: 4,
    paddingVertical: 6,
    borderWidth: 1,
    borderColor: "transparent",
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  label: { fontFamily: fonts.bodyMedium, fontSize: 14, lineHeight: 20, textAlign: "center" },
  selected: { fontFamily: fonts.bodyBold },
});
