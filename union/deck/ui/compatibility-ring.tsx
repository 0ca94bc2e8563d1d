import { StyleSheet, Text } from "react-native";
import Svg, { Circle } from "react-native-svg";

import { dark, fonts } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";

type Props = {
  /** In per cent. */
  total: number;
  /** Whether what it is made of is shown. */
  expanded: boolean;
  onPress: () => void;
};

const SIZE = 60;
const CIRCLE = { cx: 32, cy: 32, r: 26, fill: "none", strokeWidth: 4 } as const;
const CIRCUMFERENCE = 2 * Math.PI * CIRCLE.r;

/** How well a candidate suits the member, and the way to why. */
export function CompatibilityRing({ total, expanded, onPress }: Props) {
  const share = Math.min(100, Math.max(0, total)) / 100;
  return (
    <Touchable
      aria-label={`Совместимость ${total}%. Показать, из чего она сложилась`}
      aria-expanded={expanded}
      onPress={onPress}
      rippleColor={dark.glassBorder}
      style={styles.button}
    >
      <Svg width={SIZE} height={SIZE} viewBox="0 0 64 64" aria-hidden style={styles.ring}>
        <Circle {...CIRCLE} stroke={dark.glassBorder} />
        {/* The round ends would make a dot of an empty arc. */}
        {share > 0 ? (
          <Circle
            {...CIRCLE}
            stroke={dark.magenta}
            strokeLinecap="round"
            strokeDasharray={[share * CIRCUMFERENCE, CIRCUMFERENCE]}
            transform="rotate(-90 32 32)"
          />
        ) : null}
      </Svg>
      <Text maxFontSizeMultiplier={1.3} style={styles.total}>{`${total}%`}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: {
    width: SIZE,
    height: SIZE,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: SIZE / 2,
    borderColor: dark.sheetBorder,
    backgroundColor: dark.scrim,
    overflow: "hidden",
  },
  // Over the button's border as well.
  ring: { position: "absolute", left: -1, top: -1 },
  total: { fontFamily: fonts.monoSemiBold, fontSize: 14, lineHeight: 20, color: dark.text0 },
});
