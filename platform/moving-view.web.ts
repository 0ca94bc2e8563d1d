import type { ViewProps, ViewStyle } from "react-native";

const style: ViewStyle & { willChange: string } = { willChange: "transform" };

export const movingView: ViewProps = { style };
