import { StyleSheet, Text, useWindowDimensions, View } from "react-native";

import { INTENTION_LABELS } from "../../labels";
import type { IntentionType } from "../../records";
import { WEIGHT_STEP } from "../intentions";

import { RoundButton } from "@/shell/ui/round-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Of the longest word. Where large letters leave less than that, the buttons go below the label. */
const LABEL_ROOM = 100;

type Props = {
  type: IntentionType;
  /** In percent. */
  value: number;
  /** The goal isn't open to the member: what it has can only be taken away. */
  closed: boolean;
  /** Gets the signed step. */
  onStep: (delta: number) => void;
};

/** A goal's share between its two buttons. */
export function WeightRow({ type, value, closed, onStep }: Props) {
  const { colors } = useTheme();
  const { fontScale } = useWindowDimensions();
  const label = INTENTION_LABELS[type];
  const dimmed = closed && value === 0 && styles.dimmed;
  return (
    <View style={styles.row}>
      <Text style={[styles.label, { flexBasis: LABEL_ROOM * fontScale, color: colors.text0 }, dimmed]}>
        {label}
      </Text>
      <View style={styles.stepper}>
        <StepButton
          label={`${label}: меньше на ${WEIGHT_STEP}%`}
          sign="−"
          disabled={value <= 0}
          onPress={() => onStep(-WEIGHT_STEP)}
        />
        <Text aria-label={`${label}: ${value}%`} style={[styles.value, { color: colors.text0 }, dimmed]}>
          {value}%
        </Text>
        <StepButton
          label={`${label}: больше на ${WEIGHT_STEP}%`}
          sign="+"
          disabled={closed || value >= 100}
          onPress={() => onStep(WEIGHT_STEP)}
        />
      </View>
    </View>
  );
}

type StepButtonProps = { label: string; sign: "−" | "+"; disabled: boolean; onPress: () => void };

function StepButton({ label, sign, disabled, onPress }: StepButtonProps) {
  const { colors } = useTheme();
  return (
    <RoundButton aria-label={label} disabled={disabled} faded={disabled} onPress={onPress}>
      <Text allowFontScaling={false} style={[styles.sign, { color: colors.text0 }]}>
        {sign}
      </Text>
    </RoundButton>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", columnGap: 8, rowGap: 4 },
  dimmed: { opacity: 0.6 },
  label: {
    flexGrow: 1,
    flexShrink: 1,
    fontFamily: fonts.bodyMedium,
    fontSize: 15,
    lineHeight: 21,
  },
  stepper: { flexDirection: "row", alignItems: "center", marginLeft: "auto" },
  value: { minWidth: 56, textAlign: "center", fontFamily: fonts.monoSemiBold, fontSize: 15, lineHeight: 21 },
  sign: { fontFamily: fonts.bodySemiBold, fontSize: 20, lineHeight: 24 },
});
