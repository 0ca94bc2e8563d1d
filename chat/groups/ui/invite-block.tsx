import { useState } from "react";
import { ActivityIndicator, FlatList, StyleSheet, Text, View } from "react-native";

import type { ChatMember, ChatPerson } from "../../records";
import { inviteCandidates, memberIdsOf } from "../conversation-members";
import { filterPeople } from "../group-draft";
import { PeopleSearch } from "./people-search";
import { PersonPickRow } from "./person-pick-row";

import { LoadError } from "@/shell/ui/load-error";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  people: {
    /** None until they have loaded. */
    items: readonly ChatPerson[] | null;
    error: string | null;
    loading: boolean;
    load: () => void;
  };
  members: readonly ChatMember[];
  busyUserId: string | null;
  onInvite: (person: ChatPerson) => void;
};

/** The people whom one press adds to the conversation. */
export function InviteBlock({ people, members, busyUserId, onInvite }: Props) {
  const { colors } = useTheme();
  const { items, error, loading, load } = people;
  return (
    <View style={styles.block}>
      <Text role="heading" style={[styles.heading, { color: colors.text0 }]}>
        Позвать
      </Text>
      {items ? (
        <Candidates people={items} members={members} busyUserId={busyUserId} onInvite={onInvite} />
      ) : error ? (
        <LoadError message={error} retrying={loading} onRetry={load} />
      ) : (
        <ActivityIndicator color={colors.text1} />
      )}
    </View>
  );
}

function Candidates({
  people,
  members,
  busyUserId,
  onInvite,
}: Omit<Props, "people"> & { people: readonly ChatPerson[] }) {
  const { colors } = useTheme();
  const [query, setQuery] = useState("");
  const candidates = inviteCandidates(people, memberIdsOf(members));
  const found = filterPeople(candidates, query);
  return (
    <>
      <PeopleSearch people={people} query={query} onChange={setQuery} />
      {found.length > 0 ? (
        <FlatList
          data={found}
          keyExtractor={({ id }) => id}
          keyboardShouldPersistTaps="handled"
          renderItem={({ item: person }) => (
            <PersonPickRow
              person={person}
              selected={false}
              busy={busyUserId === person.id}
              disabled={busyUserId !== null && busyUserId !== person.id}
              onToggle={() => onInvite(person)}
            />
          )}
        />
      ) : (
        <Text style={[styles.empty, { color: colors.text1 }]}>
          {candidates.length > 0
            ? "Никто не найден по этому имени."
            : people.length > 0
              ? "Все, с кем есть переписка, уже здесь."
              : "Звать некого: приглашаются те, с кем уже есть личная переписка."}
        </Text>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  block: { gap: 12 },
  heading: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  empty: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
