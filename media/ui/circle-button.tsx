import type { ComponentProps } from "react";
import { StyleSheet } from "react-native";

import { hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";

type Props = Omit<ComponentProps<typeof Touchable>, "borderless"> & { "aria-label": string; size?: number };

/** A control of the player: a round place to press around a glyph. */
export function CircleButton({ size = hitTarget, style, ...rest }: Props) {
  return (
    <Touchable
      {...rest}
      borderless
      style={[styles.button, { width: size, height: size, borderRadius: size / 2 }, style]}
    />
  );
}

const styles = StyleSheet.create({ button: { alignItems: "center", justifyContent: "center" } });
