import { StyleSheet, Text, useWindowDimensions, View } from "react-native";

import { Button } from "@/shell/ui/button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Where large letters leave less than that, the button goes below the text. */
const TEXT_ROOM = 120;

type Props = {
  label: string;
  value: string | null;
  /** Said in place of a missing value. */
  empty: string;
  /** The way to where it is edited. */
  action?: { label: string; onPress: () => void };
};

/** What the profile shows but another place edits. */
export function PortalFieldRow({ label, value, empty, action }: Props) {
  const { colors } = useTheme();
  const { fontScale } = useWindowDimensions();
  return (
    <View style={styles.row}>
      <View style={[styles.texts, { flexBasis: TEXT_ROOM * fontScale }]}>
        <Text style={[styles.label, { color: colors.text1 }]}>{label}</Text>
        <Text
          numberOfLines={6}
          style={[styles.value, { color: value === null ? colors.text1 : colors.text0 }]}
        >
          {value ?? empty}
        </Text>
      </View>
      {action ? (
        <Button label={action.label} spokenLabel={`${action.label}: ${label}`} onPress={action.onPress} />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 12 },
  texts: { flexGrow: 1, flexShrink: 1, gap: 2 },
  label: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  value: { fontFamily: fonts.body, fontSize: 15, lineHeight: 21 },
});
