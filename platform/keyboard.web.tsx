import type { PropsWithChildren } from "react";
import { ScrollView, View } from "react-native";

import type { KeyboardAvoidingProps, KeyboardAwareScrollProps } from "./keyboard";

/** At its end the focus goes back to where it was before. */
export const MENU_CLOSING_MS: number = 400;

/** A browser makes room for its keyboard and scrolls to the focused field by itself. */
export function KeyboardProvider({ children }: PropsWithChildren) {
  return children;
}

export function KeyboardAvoidingView({ spareHeight: _height, ...rest }: KeyboardAvoidingProps) {
  return <View {...rest} />;
}

export function KeyboardAwareScrollView({ bottomOffset: _offset, ...rest }: KeyboardAwareScrollProps) {
  return <ScrollView {...rest} />;
}
