import type { ComponentProps } from "react";
import type { ViewProps } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { KeyboardAvoidingView, KeyboardAwareScrollView } from "@/platform/keyboard";

/** Keeps an input at the bottom of a screen above the keyboard. */
export function ChatKeyboardAvoidingView(props: ViewProps) {
  // The room left for the system's own bar may go behind the keyboard.
  const { bottom } = useSafeAreaInsets();
  return <KeyboardAvoidingView {...props} spareHeight={bottom} />;
}

/** Scrolls a form so that the focused field ends at least `bottomOffset` above the keyboard. */
export function PersonKeyboardAwareScroll(props: ComponentProps<typeof KeyboardAwareScrollView>) {
  return <KeyboardAwareScrollView keyboardShouldPersistTaps="handled" {...props} />;
}
