import { StyleSheet, useWindowDimensions, View } from "react-native";

import { smallPhotoOf } from "../../cover-photo";
import type { UnionPersonSummary } from "../../records";
import { UnionButton } from "../../ui/union-button";
import { placeLine } from "../connection-lists";
import { PersonLine } from "./person-line";

import { Card } from "@/shell/ui/card";

type Props = {
  id: string;
  name: string;
  /** Without one, there is no more to show of the person. */
  profile?: UnionPersonSummary;
  button: string;
  spokenButton: string;
  /** Its button's action runs. */
  busy: boolean;
  /** Any action runs, this one's or another's. */
  locked: boolean;
  onPress: () => void;
  onOpen?: () => void;
};

/** Somebody whom the member has put away, with the button that takes it back. */
export function HiddenRow({ id, name, profile, button, spokenButton, busy, locked, onPress, onOpen }: Props) {
  const { fontScale } = useWindowDimensions();
  return (
    <Card style={styles.card}>
      <View style={[styles.person, { flexBasis: 180 * fontScale }]}>
        <PersonLine
          id={id}
          name={name}
          photo={profile && smallPhotoOf(profile)}
          avatarSize={44}
          lines={profile && [placeLine(profile)]}
          link={onOpen && { label: `${name}. Открыть анкету`, open: onOpen }}
        />
      </View>
      <UnionButton
        kind="secondary"
        label={button}
        accessibilityLabel={spokenButton}
        busy={busy}
        disabled={locked}
        onPress={onPress}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  // On a narrow phone the button gives way to the name.
  card: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    justifyContent: "flex-end",
    gap: 12,
    padding: 12,
  },
  person: { flexGrow: 1, flexShrink: 1 },
});
