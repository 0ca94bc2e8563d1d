import type { PropsWithChildren } from "react";
import { StyleSheet } from "react-native";

import { ChatKeyboardAvoidingView } from "./keyboard";

/** All of a screen below its header. What stands at the bottom stays above the keyboard. */
export function ScreenBody({ children }: PropsWithChildren) {
  return <ChatKeyboardAvoidingView style={styles.fill}>{children}</ChatKeyboardAvoidingView>;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
