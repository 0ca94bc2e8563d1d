import { StyleSheet, Text } from "react-native";

import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { title: string; detail: string; onPress: () => void };

/** Leads to the next page of the work service. */
export function WorkLink({ title, detail, onPress }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={title}
      onPress={onPress}
      style={[styles.card, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}
    >
      <Text style={[styles.title, { color: colors.text0 }]}>{title}</Text>
      {detail ? <Text style={[styles.detail, { color: colors.text1 }]}>{detail}</Text> : null}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: {
    justifyContent: "center",
    gap: 4,
    minHeight: hitTarget + 8,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  title: { fontFamily: fonts.bodySemiBold, fontSize: 16, lineHeight: 22 },
  detail: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
