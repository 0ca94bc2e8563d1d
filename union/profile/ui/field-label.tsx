import { StyleSheet, Text, View } from "react-native";

import { FieldNote } from "@/shell/ui/form-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { label: string; hint?: string | null };

/** What a field of the profile is about. The control below it has a label of its own for screen readers. */
export function FieldLabel({ label, hint }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.texts}>
      <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
      {hint ? <FieldNote>{hint}</FieldNote> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  texts: { gap: 2 },
  label: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 21 },
});
