import { StyleSheet, Text } from "react-native";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { children: string; quiet?: boolean };

export function WorkText({ children, quiet = false }: Props) {
  const { colors } = useTheme();
  return <Text style={[styles.text, { color: quiet ? colors.text1 : colors.text0 }]}>{children}</Text>;
}

const styles = StyleSheet.create({ text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 } });
