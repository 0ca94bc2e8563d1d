import { StyleSheet, Text, View } from "react-native";

import { fonts } from "./theme";
import { useTheme } from "./use-theme";

type Props = {
  checked: boolean;
  /** The frame's colour while the box is empty. */
  outline: string;
};

/** The box of a row that can be ticked; the row itself tells a screen reader. */
export function CheckMark({ checked, outline }: Props) {
  const { colors } = useTheme();
  return (
    <View
      aria-hidden
      style={[
        styles.box,
        checked ? { borderColor: colors.magenta, backgroundColor: colors.magenta } : { borderColor: outline },
      ]}
    >
      {checked ? (
        <Text allowFontScaling={false} style={[styles.tick, { color: colors.onAccent }]}>
          ✓
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    width: 22,
    height: 22,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 2,
    borderRadius: 6,
  },
  tick: { fontFamily: fonts.bodyBold, fontSize: 13, lineHeight: 17 },
});
