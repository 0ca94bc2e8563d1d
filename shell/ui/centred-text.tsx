import { StyleSheet, Text, type TextProps } from "react-native";

/** A sentence or two in the middle of a screen. No last word stands alone on a line of its own. */
export function CentredText({ children, style, ...rest }: TextProps & { children: string }) {
  return (
    <Text {...rest} style={[styles.text, style]}>
      {children.replace(/ (?=\S+$)/, "\u00a0")}
    </Text>
  );
}

const styles = StyleSheet.create({ text: { textAlign: "center" } });
