import { StyleSheet, Text } from "react-native";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Says who is listed below. */
export function ListLead({ children }: { children: string }) {
  const { colors } = useTheme();
  return <Text style={[styles.text, { color: colors.text1 }]}>{children}</Text>;
}

const styles = StyleSheet.create({ text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 } });
