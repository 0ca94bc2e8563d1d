import type { ViewProps } from "react-native";

/** For a view that moves as a whole: it is drawn once, and only the picture moves. */
export const movingView: ViewProps = { renderToHardwareTextureAndroid: true };
