import type { PressableProps, StyleProp, ViewStyle } from "react-native";

import { PressArea } from "./press-area";
import { pressedStyle, ripple } from "./theme";
import { useTheme } from "./use-theme";

type Props = Omit<PressableProps, "style" | "android_ripple"> & {
  style?: StyleProp<ViewStyle>;
  /** That of neutral controls by default; a filled one takes the colour that stands on its fill. */
  rippleColor?: string;
  /** For a control without edges of its own. */
  borderless?: boolean;
};

/** A button, unless `role` says otherwise. Every control answers a press in this one way. */
export function Touchable({ style, rippleColor, borderless, ...rest }: Props) {
  const { colors } = useTheme();
  return (
    <PressArea
      role="button"
      {...rest}
      android_ripple={ripple(rippleColor ?? colors.glassBorder, borderless)}
      style={({ pressed }) => [style, pressedStyle(pressed)]}
    />
  );
}
