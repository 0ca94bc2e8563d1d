import type { RefObject } from "react";
import { StyleSheet, Text, View, type TextInput } from "react-native";

import type { ChannelCommunity, ChatPerson } from "../../records";
import {
  canCreateChannel,
  CHAT_GROUP_DESCRIPTION_MAX_LENGTH,
  CHAT_GROUP_TITLE_MAX_LENGTH,
  communityOptions,
  existingChannelsHint,
  inactiveCommunityNote,
  nameCollisionText,
  type GroupDraft,
} from "../group-draft";
import { PeopleSearch } from "./people-search";

import { withPlural } from "@/shell/text/plural";
import { FieldNote, FormField } from "@/shell/ui/form-field";
import { OptionChips } from "@/shell/ui/option-chips";
import { TextField } from "@/shell/ui/text-field";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

const MODES = [
  { value: "group", label: "Группа" },
  { value: "channel", label: "Канал" },
] as const;

type Props = {
  draft: GroupDraft;
  onChange: (part: Partial<GroupDraft>) => void;
  onMode: (mode: GroupDraft["mode"]) => void;
  communities: readonly ChannelCommunity[];
  sameNamedCommunity: string | null;
  titleField: RefObject<TextInput | null>;
  titleMissing: boolean;
  people: readonly ChatPerson[];
  query: string;
  onQuery: (query: string) => void;
  disabled: boolean;
};

/** Everything about a new group or channel but the people themselves, who follow it as a list. */
export function GroupForm({
  draft,
  onChange,
  onMode,
  communities,
  sameNamedCommunity,
  titleField,
  titleMissing,
  people,
  query,
  onQuery,
  disabled,
}: Props) {
  const { colors } = useTheme();
  const isChannel = draft.mode === "channel";
  return (
    <View style={styles.form}>
      {canCreateChannel(communities) ? (
        <FormField>
          <OptionChips
            label="Что заводим"
            options={MODES}
            value={draft.mode}
            onChange={onMode}
            disabled={disabled}
          />
          <FieldNote>
            {isChannel
              ? "Канал общины: пишет администрация, остальные читают."
              : "Группа: переписка на всех, кого вы позовёте."}
          </FieldNote>
        </FormField>
      ) : null}
      <NameField
        draft={draft}
        onChange={onChange}
        sameNamedCommunity={sameNamedCommunity}
        titleField={titleField}
        titleMissing={titleMissing}
        disabled={disabled}
      />
      {communities.length > 0 ? (
        <CommunityChoice draft={draft} communities={communities} onChange={onChange} disabled={disabled} />
      ) : null}
      {isChannel ? (
        <FormField label="О чём канал">
          <TextField
            aria-label="Описание канала"
            placeholder="Необязательно"
            value={draft.description}
            onChangeText={(description) => onChange({ description })}
            maxLength={CHAT_GROUP_DESCRIPTION_MAX_LENGTH}
            readOnly={disabled}
            multiline
          />
        </FormField>
      ) : (
        <FormField>
          <Text role="heading" style={[styles.heading, { color: colors.text0 }]}>
            Участники
          </Text>
          <FieldNote>
            {`Позвать можно тех, с кем уже есть личная переписка. Отмечено: ${withPlural(draft.memberIds.length, "человек", "человека", "человек")}.`}
          </FieldNote>
          <PeopleSearch people={people} query={query} onChange={onQuery} readOnly={disabled} />
        </FormField>
      )}
    </View>
  );
}

function NameField({
  draft: { mode, title },
  onChange,
  sameNamedCommunity,
  titleField,
  titleMissing,
  disabled,
}: Pick<Props, "draft" | "onChange" | "sameNamedCommunity" | "titleField" | "titleMissing" | "disabled">) {
  const { colors } = useTheme();
  return (
    <FormField label="Название">
      <TextField
        ref={titleField}
        invalid={titleMissing}
        aria-label="Название беседы"
        placeholder={mode === "channel" ? "Объявления Минской ятры" : "Севаки на воскресную программу"}
        value={title}
        onChangeText={(text) => onChange({ title: text })}
        maxLength={CHAT_GROUP_TITLE_MAX_LENGTH}
        readOnly={disabled}
      />
      <FieldNote>{`Осталось символов: ${CHAT_GROUP_TITLE_MAX_LENGTH - title.length}`}</FieldNote>
      {sameNamedCommunity ? (
        <Text
          accessibilityLiveRegion="polite"
          style={[styles.notice, { color: colors.text0, borderColor: colors.warning }]}
        >
          {nameCollisionText(sameNamedCommunity)}
        </Text>
      ) : null}
    </FormField>
  );
}

function CommunityChoice({
  draft: { mode, communityId },
  communities,
  onChange,
  disabled,
}: Pick<Props, "draft" | "communities" | "onChange" | "disabled">) {
  const chips = communityOptions(communities).map(({ id, name, active }) => ({
    value: id,
    label: active ? name : `${name} — не активна, беседы в ней не видны`,
    disabled: !active,
  }));
  const inactiveNote = inactiveCommunityNote(communities);
  const channelsHint = mode === "channel" ? existingChannelsHint(communities, communityId) : null;
  return (
    <FormField>
      <OptionChips
        label={mode === "channel" ? "Община канала" : "Община"}
        options={mode === "channel" ? chips : [{ value: "", label: "Без общины" }, ...chips]}
        value={communityId}
        onChange={(id) => onChange({ communityId: id })}
        disabled={disabled}
      />
      {inactiveNote ? <FieldNote>{inactiveNote}</FieldNote> : null}
      {channelsHint ? <FieldNote>{channelsHint}</FieldNote> : null}
    </FormField>
  );
}

const styles = StyleSheet.create({
  form: { gap: 24, paddingBottom: 8 },
  heading: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  notice: {
    paddingHorizontal: 14,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: radius.sm,
    fontFamily: fonts.body,
    fontSize: 13,
    lineHeight: 18,
  },
});
