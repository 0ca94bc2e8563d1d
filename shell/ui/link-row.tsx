import { StyleSheet, Text } from "react-native";

import { LinkCard } from "./link-card";
import { fonts } from "./theme";
import { useTheme } from "./use-theme";

type Props = {
  label: string;
  /** A line under the label. */
  note?: string;
  hint?: string;
  onPress: () => void;
  /** For a row that looks for something instead of leading away: it is looking. */
  busy?: boolean;
};

/** A row that leads to another screen. */
export function LinkRow({ label, note, ...link }: Props) {
  const { colors } = useTheme();
  return (
    <LinkCard label={label} {...link}>
      <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
      {note ? <Text style={[styles.note, { color: colors.text1 }]}>{note}</Text> : null}
    </LinkCard>
  );
}

const styles = StyleSheet.create({
  label: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 20 },
  note: { paddingTop: 2, fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
