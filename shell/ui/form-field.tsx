import type { PropsWithChildren, ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import { fonts } from "./theme";
import { useTheme } from "./use-theme";

/** Keeps a field with its name above it and its notes below. At the end of the name's line there is room for a count. */
export function FormField({
  label,
  aside,
  children,
}: PropsWithChildren<{ label?: string; aside?: ReactNode }>) {
  const { colors } = useTheme();
  return (
    <View style={styles.field}>
      {label ? (
        <View style={styles.heading}>
          <Text style={[styles.label, { color: colors.text1 }]}>{label}</Text>
          {aside}
        </View>
      ) : null}
      {children}
    </View>
  );
}

export function FieldNote({ children }: PropsWithChildren) {
  const { colors } = useTheme();
  return <Text style={[styles.note, { color: colors.text1 }]}>{children}</Text>;
}

const styles = StyleSheet.create({
  field: { gap: 8 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between", gap: 12 },
  label: { flexShrink: 1, fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
  note: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
