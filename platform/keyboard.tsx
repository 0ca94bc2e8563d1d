import type { ComponentType, ReactNode, RefCallback } from "react";
import type { ScrollView, ScrollViewProps, ViewProps } from "react-native";
import * as controller from "react-native-keyboard-controller";

export type KeyboardAvoidingProps = ViewProps & { spareHeight: number };
export type KeyboardAwareScrollProps = ScrollViewProps & {
  bottomOffset?: number;
  ref?: RefCallback<ScrollView>;
};

/** For so long a menu that closes holds on to the focus. */
export const MENU_CLOSING_MS: number = 300;

export const KeyboardProvider: ComponentType<{ children: ReactNode }> = controller.KeyboardProvider;
export const KeyboardAwareScrollView: ComponentType<KeyboardAwareScrollProps> =
  controller.KeyboardAwareScrollView;

/** Rises with the keyboard over what stands above it, less the height that it has to spare at its bottom. */
export function KeyboardStickyView({ spareHeight, ...rest }: KeyboardAvoidingProps) {
  return <controller.KeyboardStickyView {...rest} offset={{ closed: 0, opened: spareHeight }} />;
}

/**
 * Makes room for the keyboard at its bottom, less the height that it has to spare there. It finds its own place
 * on the screen: a header's height is told late, and a banner above may come and go.
 */
export function KeyboardAvoidingView({ spareHeight, ...rest }: KeyboardAvoidingProps) {
  return (
    <controller.KeyboardAvoidingView
      {...rest}
      behavior="padding"
      automaticOffset
      keyboardVerticalOffset={-spareHeight}
    />
  );
}
