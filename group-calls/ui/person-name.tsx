import { StyleSheet, Text, View, type TextProps } from "react-native";

import type { CallPerson } from "../call-people";

type Props = Omit<TextProps, "children"> & { person: CallPerson; before?: string };

/** On one line, which a long name leaves before the member's own mark does. */
export function PersonName({ person, before = "", ...rest }: Props) {
  return (
    <View style={styles.line}>
      <Text {...rest} numberOfLines={1} style={[rest.style, styles.name]}>
        {before}
        {person.participant.user.name}
      </Text>
      {person.isSelf ? <Text {...rest}>{"\u00a0(вы)"}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { maxWidth: "100%", flexDirection: "row" },
  name: { flexShrink: 1 },
});
