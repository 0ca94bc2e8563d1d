import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from "react-native";

import { fonts, hitTarget } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

type Props = {
  label: string;
  /** What a screen reader says in place of the label. */
  spokenLabel?: string;
  note?: string;
  on: boolean;
  onChange: (on: boolean) => void;
  disabled?: boolean;
  /** Of the switch while it is on. */
  tone?: "magenta" | "cyan";
  style?: StyleProp<ViewStyle>;
};

/** The whole row is the switch: it is easier to hit than its end. */
export function SwitchRow({
  label,
  spokenLabel = label,
  note,
  on,
  onChange,
  disabled = false,
  tone = "magenta",
  style,
}: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      role="switch"
      aria-label={spokenLabel}
      accessibilityHint={note}
      aria-checked={on}
      disabled={disabled}
      onPress={() => onChange(!on)}
      style={[styles.row, style, disabled && styles.disabled]}
    >
      <View style={styles.texts}>
        <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
        {note ? <Text style={[styles.note, { color: colors.text1 }]}>{note}</Text> : null}
      </View>
      <View style={[styles.track, { backgroundColor: on ? colors[tone] : colors.text2 }, on && styles.on]}>
        <View style={[styles.thumb, { backgroundColor: colors.bg0 }]} />
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 16,
    minHeight: hitTarget + 16,
    paddingVertical: 12,
  },
  disabled: { opacity: 0.6 },
  texts: { flex: 1, gap: 4 },
  label: { fontFamily: fonts.bodySemiBold, fontSize: 16, lineHeight: 22 },
  note: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  track: { width: 48, height: 28, padding: 3, borderRadius: 14 },
  on: { alignItems: "flex-end" },
  thumb: { width: 22, height: 22, borderRadius: 11 },
});
