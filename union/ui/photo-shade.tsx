import { useId } from "react";
import { StyleSheet, View, type DimensionValue } from "react-native";
import Svg, { Defs, LinearGradient, Rect, Stop } from "react-native-svg";

import { dark } from "@/shell/ui/theme";

type Props = {
  height?: DimensionValue;
  /** The opacity at the lower edge, from 0 to 1. */
  strength?: number;
};

/** Darkens the lower part of a photo, so that what is written over it can be read. */
export function PhotoShade({ height = "55%", strength = 0.92 }: Props) {
  const id = `shade-${useId().replace(/[^A-Za-z0-9]/g, "")}`;
  return (
    <View aria-hidden style={[styles.shade, { height }]}>
      <Svg width="100%" height="100%">
        <Defs>
          <LinearGradient id={id} x1={0} y1={0} x2={0} y2={1}>
            <Stop offset={0} stopColor={dark.bg0} stopOpacity={0} />
            <Stop offset={0.45} stopColor={dark.bg0} stopOpacity={strength * 0.55} />
            <Stop offset={1} stopColor={dark.bg0} stopOpacity={strength} />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${id})`} />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  shade: { position: "absolute", left: 0, right: 0, bottom: 0, pointerEvents: "none" },
});
