/*
 * Draws a row of chips that scrolls sideways and presents it to screen readers as a group of radio
 * buttons. It keeps no choice of its own: a press hands the chip's value to onChange, and the mark
 * moves once the caller passes that value back.
 */
import { ScrollView, StyleSheet, Text } from "react-native";

import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/**
 * A count of 0 or null is neither drawn nor read out, just like a missing one.
 */
export type MediaChip<Value> = { value: Value; label: string; count?: number | null };

type Props<Value> = {
  /** Read out, not drawn. */
  label: string;
  chips: readonly MediaChip<Value>[];
  /**
   * NoInfer keeps this prop from widening the type: Value is inferred from the other props, so a
   * value outside their type is a compile error.
   */
  value: NoInfer<Value>;
  onChange: (value: Value) => void;
};

/** One choice in one line, however many there are to choose from. */
export function MediaChips<Value extends string | null>({ label, chips, value, onChange }: Props<Value>) {
  const { colors } = useTheme();
  return (
    <ScrollView
      horizontal
      role="radiogroup"
      aria-label={label}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.row}
    >
      {chips.map((chip) => {
        // Null can be chosen like any string. Values must differ among the chips, as they also
        // serve as React keys. If none matches, no chip is marked.
        const selected = chip.value === value;
        // A press on the selected chip reports its value again.
        return (
          <Touchable
            key={chip.value}
            role="radio"
            aria-label={chip.count ? `${chip.label}, ${chip.count}` : chip.label}
            aria-selected={selected}
            aria-checked={selected}
            onPress={() => onChange(chip.value)}
            style={[
              styles.chip,
              selected
                ? { borderColor: colors.magenta, backgroundColor: colors.bg2 }
                : { borderColor: colors.glassBorder, backgroundColor: colors.glass },
            ]}
          >
            <Text style={[styles.label, { color: selected ? colors.text0 : colors.text1 }]}>
              {chip.label}
              {chip.count ? (
                <Text style={[styles.count, { color: colors.text1 }]}>{`  ${chip.count}`}</Text>
              ) : null}
            </Text>
          </Touchable>
        );
      })}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { gap: 8, paddingHorizontal: 16 },
  chip: {
    minHeight: hitTarget,
    justifyContent: "center",
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: 22,
    overflow: "hidden",
  },
  label: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
  count: { fontFamily: fonts.mono, fontSize: 12 },
});
