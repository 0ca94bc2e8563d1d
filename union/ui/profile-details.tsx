import { StyleSheet, Text, View } from "react-native";

import { profileDetailRows } from "../person-text";
import type { UnionProfile } from "../records";
import { useToneColors, type Tone } from "./tone";

import { fonts } from "@/shell/ui/theme";

type Props = { details: UnionProfile; tone: Tone };

/** What a profile tells in a word or two each. Takes no room when it tells nothing. */
export function ProfileDetails({ details, tone }: Props) {
  const colors = useToneColors(tone);
  const rows = profileDetailRows(details);
  if (rows.length === 0) return null;
  return (
    <View style={styles.rows}>
      {rows.map(({ label, value }) => (
        <Text key={label} style={[styles.line, { color: colors.text0 }]}>
          <Text style={[styles.label, { color: colors.text1 }]}>{`${label}: `}</Text>
          {value}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { gap: 4 },
  line: { fontFamily: fonts.body, fontSize: 13, lineHeight: 19 },
  label: { fontFamily: fonts.bodySemiBold },
});
