import { View, type ViewProps } from "react-native";

/** A browser needs none, and without the gestures' code the app starts sooner. */
export function GestureRoot(props: ViewProps) {
  return <View {...props} />;
}
