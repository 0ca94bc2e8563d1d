import type { ViewStyle } from "react-native";

/** For what lies beneath something else: a browser's Tab key would go through it. Phones don't know the style. */
export const unreachable: ViewStyle & { visibility: "hidden" } = { visibility: "hidden" };
