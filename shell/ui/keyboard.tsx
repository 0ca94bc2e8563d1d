import type { ComponentProps } from "react";

import { KeyboardAvoidingView, KeyboardAwareScrollView } from "@/platform/keyboard";

/**
 * Keeps an input at the bottom of a screen above the keyboard. `keyboardVerticalOffset` is the height of
 * what lies between the top of the screen and this container.
 */
export function ChatKeyboardAvoidingView(
  props: Omit<ComponentProps<typeof KeyboardAvoidingView>, "behavior">,
) {
  return <KeyboardAvoidingView {...props} behavior="padding" />;
}

/** Scrolls a form so that the focused field ends at least `bottomOffset` above the keyboard. */
export function PersonKeyboardAwareScroll(props: ComponentProps<typeof KeyboardAwareScrollView>) {
  return <KeyboardAwareScrollView keyboardShouldPersistTaps="handled" {...props} />;
}
