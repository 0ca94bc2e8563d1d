import type { ComponentProps } from "react";
import { StyleSheet } from "react-native";

import { hitTarget } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

type Props = Omit<ComponentProps<typeof Touchable>, "style" | "rippleColor" | "borderless"> & {
  "aria-label": string;
  /** Stands out in mint; its icon is drawn in `onMint`. */
  filled?: boolean;
  faded?: boolean;
};

/** A round button around an icon. */
export function RoundButton({ filled = false, faded = false, ...rest }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      {...rest}
      rippleColor={filled ? colors.onMint : undefined}
      style={[
        styles.button,
        filled
          ? { backgroundColor: colors.mint, borderColor: colors.mint }
          : { backgroundColor: colors.glass, borderColor: colors.glassBorder },
        faded && styles.faded,
      ]}
    />
  );
}

const styles = StyleSheet.create({
  button: {
    width: hitTarget,
    height: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: hitTarget / 2,
    overflow: "hidden",
  },
  faded: { opacity: 0.5 },
});
