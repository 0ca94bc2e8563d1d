import { StyleSheet, Text, View } from "react-native";

import { fonts, hitTarget } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

export type ChipOption<Value> = { value: Value; label: string; disabled?: boolean };

type Props<Value> = {
  label: string;
  options: readonly ChipOption<Value>[];
  /** The chosen option's value; any other leaves every chip unselected. */
  value: NoInfer<Value> | "" | null;
  onChange: (value: Value) => void;
  disabled?: boolean;
};

/** One choice from a short list. */
export function OptionChips<Value>({ label, options, value, onChange, disabled = false }: Props<Value>) {
  const { colors } = useTheme();
  return (
    <View style={styles.frame}>
      <Text style={[styles.caption, { color: colors.text1 }]}>{label}</Text>
      <View role="radiogroup" aria-label={label} style={styles.row}>
        {options.map((option, index) => {
          const selected = option.value === value;
          const blocked = disabled || option.disabled === true;
          return (
            <Touchable
              key={index}
              role="radio"
              aria-label={option.label}
              aria-selected={selected}
              aria-checked={selected}
              disabled={blocked}
              onPress={() => onChange(option.value)}
              style={[
                styles.chip,
                selected
                  ? { borderColor: colors.magenta, backgroundColor: colors.bg2 }
                  : { borderColor: colors.glassBorder, backgroundColor: colors.glass },
                blocked && styles.blocked,
              ]}
            >
              <Text style={[styles.text, { color: selected ? colors.text0 : colors.text1 }]}>
                {option.label}
              </Text>
            </Touchable>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { gap: 8 },
  caption: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
  row: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  chip: {
    minHeight: hitTarget,
    maxWidth: "100%",
    justifyContent: "center",
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: 22,
    overflow: "hidden",
  },
  blocked: { opacity: 0.6 },
  text: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
});
