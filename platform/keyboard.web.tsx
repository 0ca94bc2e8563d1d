import type { PropsWithChildren } from "react";
import { ScrollView, View, type ScrollViewProps, type ViewProps } from "react-native";

/** A browser makes room for its keyboard and scrolls to the focused field by itself. */
export function KeyboardProvider({ children }: PropsWithChildren) {
  return children;
}

export function KeyboardAvoidingView({
  behavior: _behavior,
  keyboardVerticalOffset: _offset,
  ...rest
}: ViewProps & { behavior?: string; keyboardVerticalOffset?: number }) {
  return <View {...rest} />;
}

export function KeyboardAwareScrollView({
  bottomOffset: _offset,
  ...rest
}: ScrollViewProps & { bottomOffset?: number }) {
  return <ScrollView {...rest} />;
}
