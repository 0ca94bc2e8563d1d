/*
 * Lists the people of a call as rows with avatar, name, status and a mark for a muted microphone.
 * `callPeople` turns the calls value into ready entries, and each row only chooses what to print
 * from its entry. In a wide window the rows stand in two columns.
 */
import { ScrollView, StyleSheet, Text, View } from "react-native";

import { callPeople, participantAccessibilityLabel, type CallPerson } from "../call-people";
import type { GroupCallsValue } from "../group-call-context";
import { PersonName } from "./person-name";

import { CallIcon } from "@/calls/ui/call-icon";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { calls: GroupCallsValue; wide: boolean };

/** Who is in a call without pictures. */
export function ParticipantList({ calls, wide }: Props) {
  const { colors } = useTheme();
  const people = callPeople(calls);
  const ended = calls.state.phase === "ended";
  // An empty list has two meanings, and the phase tells them apart: everybody has left, or the
  // people aren't known yet.
  if (people.length === 0) {
    return (
      <Text style={[styles.empty, { color: colors.text1 }]}>
        {ended ? "Все вышли из звонка" : "Соединяемся…"}
      </Text>
    );
  }
  return (
    <ScrollView>
      <View role="list" style={[styles.list, wide && styles.wideList]}>
        {people.map((person) => (
          <View key={person.participant.user.id} style={wide && styles.half}>
            <ParticipantRow person={person} ended={ended} />
          </View>
        ))}
      </View>
    </ScrollView>
  );
}

function ParticipantRow({ person, ended }: { person: CallPerson; ended: boolean }) {
  const { colors } = useTheme();
  const { participant, muted, speaking, statusLine } = person;
  const { user, host } = participant;
  // The first that applies wins: the entry's own status line, then speaking, then being the host.
  // A host who talks reads "Говорит" and in silence "Хозяин звонка" again. After the end an
  // ordinary participant has none of these, and null leaves the line out.
  const status = statusLine ?? (speaking ? "Говорит" : host ? "Хозяин звонка" : ended ? null : "В звонке");
  // The row is one element for a screen reader, with a single label built from the entry. The
  // microphone mark is therefore hidden from it, and new visible facts must go into that label to
  // be heard.
  return (
    <View
      accessible
      role="listitem"
      aria-label={participantAccessibilityLabel(person)}
      style={[
        styles.row,
        { backgroundColor: colors.bg1, borderColor: speaking ? colors.cyan : colors.glassBorder },
      ]}
    >
      <ChatAvatar id={user.id} name={user.name} uri={user.avatarUrl} size={44} />
      <View style={styles.texts}>
        <PersonName person={person} style={[styles.name, { color: colors.text0 }]} />
        {status ? (
          <Text numberOfLines={1} style={[styles.status, { color: speaking ? colors.cyan : colors.text1 }]}>
            {status}
          </Text>
        ) : null}
      </View>
      {muted ? (
        <View aria-hidden style={styles.mark}>
          <CallIcon name="microphone" size={20} color={colors.text1} off />
        </View>
      ) : null}
    </View>
  );
}

/**
 * Two rows of 49% leave 2% for the gap of 8, so a pair fits from a list width of 400 on: 196 + 196
 * + 8. In a narrower list the second one wraps below.
 */
const styles = StyleSheet.create({
  empty: { paddingVertical: 24, fontFamily: fonts.body, fontSize: 16, lineHeight: 23, textAlign: "center" },
  list: { gap: 8 },
  wideList: { flexDirection: "row", flexWrap: "wrap" },
  half: { width: "49%" },
  row: {
    minHeight: hitTarget + 16,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingLeft: 12,
    paddingRight: 4,
    paddingVertical: 8,
    borderWidth: 2,
    borderRadius: radius.md,
  },
  texts: { flex: 1, gap: 1 },
  name: { fontFamily: fonts.bodySemiBold, fontSize: 16, lineHeight: 22 },
  status: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  mark: { width: hitTarget, height: hitTarget, alignItems: "center", justifyContent: "center" },
});
