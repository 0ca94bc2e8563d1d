import { StyleSheet, Text, View, type ViewProps } from "react-native";

import { fonts, hitTarget } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

type Props = {
  label: string;
  /** What a screen reader says in place of the label. */
  spokenLabel?: string;
  /** A radio stands for one choice of many, a checkbox for itself. */
  role: "radio" | "checkbox";
  selected: boolean;
  onPress: () => void;
  disabled?: boolean;
  /** While it isn't selected. `bg1` stands out from a card, which has the colour of `glass` itself. */
  fill?: "glass" | "bg1";
};

export function Chip({
  label,
  spokenLabel = label,
  role,
  selected,
  onPress,
  disabled = false,
  fill = "glass",
}: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      role={role}
      aria-label={spokenLabel}
      aria-selected={role === "radio" ? selected : undefined}
      aria-checked={selected}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.chip,
        selected
          ? { borderColor: colors.magenta, backgroundColor: colors.bg2 }
          : { borderColor: colors.glassBorder, backgroundColor: colors[fill] },
        disabled && styles.disabled,
      ]}
    >
      <Text style={[styles.text, { color: selected ? colors.text0 : colors.text1 }]}>{label}</Text>
    </Touchable>
  );
}

/** As many lines of chips as they need. */
export function ChipRow(props: ViewProps) {
  return <View {...props} style={styles.row} />;
}

const styles = StyleSheet.create({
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
  disabled: { opacity: 0.6 },
  text: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
});
