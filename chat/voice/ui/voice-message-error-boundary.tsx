import { Component, type PropsWithChildren, type ReactNode } from "react";
import { Text } from "react-native";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** A voice message that can't be drawn must not take its bubble down. */
export function VoiceMessageErrorBoundary({ children }: PropsWithChildren) {
  const { colors } = useTheme();
  const fallback = (
    <Text style={{ color: colors.text1, fontFamily: fonts.body, fontSize: 14 }}>
      Не удалось открыть голосовое
    </Text>
  );
  return <VoiceMessageErrorBoundaryInner fallback={fallback}>{children}</VoiceMessageErrorBoundaryInner>;
}

class VoiceMessageErrorBoundaryInner extends Component<PropsWithChildren<{ fallback: ReactNode }>> {
  state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  componentDidCatch(error: unknown) {
    console.warn("Голосовое сообщение не открылось", error);
  }

  render() {
    return this.state.failed ? this.props.fallback : this.props.children;
  }
}
