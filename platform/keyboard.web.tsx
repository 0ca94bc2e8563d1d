import type { PropsWithChildren } from "react";
import { Keyboard, ScrollView, View } from "react-native";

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

export function KeyboardStickyView({ spareHeight: _height, ...rest }: KeyboardAvoidingProps) {
  return <View {...rest} />;
}

/** A field's name stands above it. */
const ROOM_FOR_NAME = 48;

/** Keeps the room below a focused field for what appears there as the member types. */
export function KeyboardAwareScrollView({
  bottomOffset = 0,
  keyboardDismissMode,
  ...rest
}: KeyboardAwareScrollProps) {
  const reveal = (field: unknown) => {
    if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return;
    field.style.scrollMarginBottom = `${bottomOffset}px`;
    field.style.scrollMarginTop = `${ROOM_FOR_NAME}px`;
    field.scrollIntoView({ block: "nearest", behavior: "smooth" });
  };
  return (
    <ScrollView
      {...rest}
      onFocus={({ target }) => reveal(target)}
      // Left to itself it takes any scrolling for a drag, also that which a shorter content brings about.
      onTouchMove={keyboardDismissMode === "on-drag" ? () => Keyboard.dismiss() : undefined}
    />
  );
}
