import type { PropsWithChildren } from "react";
import { StyleSheet, Text } from "react-native";

import { ErrorBoundary } from "./error-boundary";
import { fonts } from "./theme";
import { useTheme } from "./use-theme";

/** Around each row of a list: one that can't be drawn leaves the others alone. `of` is the row's record. */
export function RowBoundary({ of, children }: PropsWithChildren<{ of: unknown }>) {
  return (
    <ErrorBoundary of={of} fallback={() => <BrokenRow />}>
      {children}
    </ErrorBoundary>
  );
}

function BrokenRow() {
  const { colors } = useTheme();
  return <Text style={[styles.text, { color: colors.text1 }]}>Эту запись не удалось показать</Text>;
}

const styles = StyleSheet.create({
  text: {
    paddingHorizontal: 16,
    paddingVertical: 12,
    fontFamily: fonts.body,
    fontSize: 14,
    lineHeight: 20,
    textAlign: "center",
  },
});
