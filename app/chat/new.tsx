import { Stack } from "expo-router";
import { useRef, useState } from "react";
import { FlatList, StyleSheet, Text, type TextInput } from "react-native";

import { filterPeople, isUntitled, toggleMember, validateGroupDraft } from "@/chat/groups/group-draft";
import { GroupForm } from "@/chat/groups/ui/group-form";
import { PersonPickRow } from "@/chat/groups/ui/person-pick-row";
import type { ChatPerson } from "@/chat/records";
import { PendingList } from "@/chat/ui/pending-list";
import { useNewConversation } from "@/chat/use-new-conversation";
import { FormFooter } from "@/shell/ui/form-footer";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { ScreenBody } from "@/shell/ui/screen-body";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export default function NewConversationScreen() {
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Новая беседа" }} />
      <NewConversation />
    </>
  );
}

function NewConversation() {
  const { colors } = useTheme();
  const [query, setQuery] = useState("");
  const list = useRef<FlatList<ChatPerson>>(null);
  const titleField = useRef<TextInput>(null);
  const {
    people,
    communities,
    loadError,
    loading,
    load,
    draft,
    change,
    setMode,
    sameNamedCommunity,
    error,
    saving,
    create,
  } = useNewConversation();

  if (people === null) {
    return <PendingList error={loadError} retrying={loading} onRetry={load} />;
  }
  const isGroup = draft.mode === "group";

  function submit(): void {
    create();
    if (validateGroupDraft(draft) === null) return;
    // What is missing may have been scrolled away.
    list.current?.scrollToOffset({ offset: 0, animated: false });
    if (isUntitled(draft)) titleField.current?.focus();
  }

  return (
    <ScreenBody>
      <FlatList
        ref={list}
        data={isGroup ? filterPeople(people, query) : []}
        keyExtractor={({ id }) => id}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
        renderItem={({ item }) => (
          <PersonPickRow
            person={item}
            selected={draft.memberIds.includes(item.id)}
            disabled={saving}
            onToggle={(id) => change({ memberIds: toggleMember(draft.memberIds, id) })}
          />
        )}
        ListHeaderComponent={
          <GroupForm
            draft={draft}
            onChange={change}
            onMode={setMode}
            communities={communities}
            sameNamedCommunity={sameNamedCommunity}
            titleField={titleField}
            titleMissing={error !== null && isUntitled(draft)}
            people={people}
            query={query}
            onQuery={setQuery}
            disabled={saving}
          />
        }
        ListEmptyComponent={
          isGroup ? (
            <Text style={[styles.empty, { color: colors.text1 }]}>
              {people.length > 0
                ? "Никто не найден по этому имени."
                : "Звать некого: приглашаются те, с кем уже есть личная переписка. Группу можно завести и пустой, а позвать позже."}
            </Text>
          ) : null
        }
      />
      <FormFooter message={error}>
        <PrimaryButton
          label={isGroup ? "Завести группу" : "Завести канал"}
          tone="mint"
          busy={saving}
          onPress={submit}
        />
      </FormFooter>
    </ScreenBody>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 16 },
  empty: { paddingVertical: 8, fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
