import { StyleSheet, View } from "react-native";

import type { LabelledOption } from "../../labels";
import { FieldLabel } from "./field-label";

import { Chip, ChipRow } from "@/shell/ui/chip";

type Props<Value extends string> = {
  label: string;
  hint?: string | null;
  options: readonly LabelledOption<Value>[];
  /** In the order in which they were chosen. */
  values: readonly NoInfer<Value>[];
  onChange: (values: Value[]) => void;
};

/** Any number of answers of a few. */
export function MultiChips<Value extends string>({ label, hint, options, values, onChange }: Props<Value>) {
  return (
    <View style={styles.field}>
      <FieldLabel label={label} hint={hint} />
      <ChipRow aria-label={label}>
        {options.map((option) => {
          const selected = values.includes(option.value);
          return (
            <Chip
              key={option.value}
              role="checkbox"
              label={option.label}
              selected={selected}
              onPress={() =>
                onChange(
                  selected ? values.filter((value) => value !== option.value) : [...values, option.value],
                )
              }
              fill="bg1"
            />
          );
        })}
      </ChipRow>
    </View>
  );
}

const styles = StyleSheet.create({ field: { gap: 8 } });
