import type { ViewProps } from "react-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";

/** Around the whole app: gestures work only within it. */
export function GestureRoot(props: ViewProps) {
  return <GestureHandlerRootView {...props} />;
}
