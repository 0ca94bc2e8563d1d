/*
 * Puts the picture of a person beside the name and up to two lines about them. The picture becomes
 * a button only when there is an author of statuses to open; otherwise the same picture stands
 * plain. The component keeps no state and hands the press to its parent.
 */
import { StyleSheet, Text, View } from "react-native";

import type { Person } from "../people-api";
import { personLine, personPlace } from "../person-card";
import { ringOf, statusA11yLabel } from "../statuses/status-rules";
import type { StatusAuthor } from "../statuses/statuses-api";

import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { fonts } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/**
 * Also the least height of the text column, so the two stay aligned if the size changes.
 */
const AVATAR_SIZE = 72;

type Props = {
  person: Person;
  own: boolean;
  /** Null when the person has no statuses. */
  author: StatusAuthor | null;
  /**
   * Called only with an author that isn't null, as the button doesn't exist without one.
   */
  onOpenStatuses: (author: StatusAuthor) => void;
};

/** Who it is. The picture opens what they show today. */
export function PersonHeading({ person, own, author, onOpenStatuses }: Props) {
  const { colors } = useTheme();
  const [line, place] = [personLine(person), personPlace(person)];
  // Built once and placed in either branch below, so the picture looks the same whether or not it
  // can be pressed. `ringOf` is asked even when the author is null.
  const avatar = (
    <ChatAvatar
      id={person.userId}
      name={person.name}
      uri={person.avatarUrl}
      size={AVATAR_SIZE}
      ring={ringOf(author, own)}
    />
  );
  return (
    <View style={styles.row}>
      {author ? (
        <Touchable
          aria-label={statusA11yLabel(person.name, author.unseen)}
          onPress={() => onOpenStatuses(author)}
          borderless
        >
          {avatar}
        </Touchable>
      ) : (
        avatar
      )}
      <View style={styles.texts}>
        <Text role="heading" style={[styles.name, { color: colors.text0 }]}>
          {person.name}
        </Text>
        {line ? <Text style={[styles.line, { color: colors.text1 }]}>{line}</Text> : null}
        {place ? <Text style={[styles.line, { color: colors.text1 }]}>{place}</Text> : null}
      </View>
    </View>
  );
}

/**
 * Short text is centred against the picture: a name of one 26-point line leaves 23 points above
 * and below within 72. Longer text grows past that height, and `flex-start` then keeps the picture
 * at the top.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "flex-start", gap: 16 },
  texts: { flex: 1, minHeight: AVATAR_SIZE, justifyContent: "center", gap: 2 },
  name: { textAlign: "left", fontFamily: fonts.bodyBold, fontSize: 20, lineHeight: 26 },
  line: { textAlign: "left", fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
