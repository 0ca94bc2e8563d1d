import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import { Chip, ChipRow } from "./chip";
import { fonts } from "./theme";
import { useTheme } from "./use-theme";

export type ChipOption<Value> = { value: Value; label: string; disabled?: boolean };

type Props<Value> = {
  label: string;
  /** Stands above the chips in place of the label, which is then read out only. */
  heading?: ReactNode;
  options: readonly ChipOption<Value>[];
  /** The chosen option's value; any other leaves every chip unselected. */
  value: NoInfer<Value> | "" | null;
  onChange: (value: Value) => void;
  disabled?: boolean;
  fill?: "glass" | "bg1";
};

/** One choice from a short list. */
export function OptionChips<Value>({
  label,
  heading,
  options,
  value,
  onChange,
  disabled = false,
  fill,
}: Props<Value>) {
  const { colors } = useTheme();
  return (
    <View style={styles.frame}>
      {heading ?? <Text style={[styles.caption, { color: colors.text1 }]}>{label}</Text>}
      <ChipRow role="radiogroup" aria-label={label}>
        {options.map((option, index) => (
          <Chip
            key={index}
            role="radio"
            label={option.label}
            selected={option.value === value}
            disabled={disabled || option.disabled === true}
            onPress={() => onChange(option.value)}
            fill={fill}
          />
        ))}
      </ChipRow>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { gap: 8 },
  caption: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
});
