import type { PropsWithChildren, RefObject } from "react";
import { StyleSheet, Text, View, type TextInput } from "react-native";

import { PeopleSearch } from "../people-search";

import {
  canCreateChannel,
  CHAT_GROUP_DESCRIPTION_MAX_LENGTH,
  CHAT_GROUP_TITLE_MAX_LENGTH,
  communityOptions,
  existingChannelsHint,
  inactiveCommunityNote,
  nameCollisionText,
  type GroupDraft,
} from "@/chat/group-draft";
import type { ChannelCommunity, ChatPerson } from "@/chat/records";
import { withPlural } from "@/shell/text/plural";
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
        <View style={styles.field}>
          <OptionChips
            label="Что заводим"
            options={MODES}
            value={draft.mode}
            onChange={onMode}
            disabled={disabled}
          />
          <Note>
            {isChannel
              ? "Канал общины: пишет администрация, остальные читают."
              : "Группа: переписка на всех, кого вы позовёте."}
          </Note>
        </View>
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
        <View style={styles.field}>
          <Caption>О чём канал</Caption>
          <TextField
            aria-label="Описание канала"
            placeholder="Необязательно"
            value={draft.description}
            onChangeText={(description) => onChange({ description })}
            maxLength={CHAT_GROUP_DESCRIPTION_MAX_LENGTH}
            readOnly={disabled}
            multiline
          />
        </View>
      ) : (
        <View style={styles.field}>
          <Text role="heading" style={[styles.heading, { color: colors.text0 }]}>
            Участники
          </Text>
          <Note>
            {`Позвать можно тех, с кем уже есть личная переписка. Отмечено: ${withPlural(draft.memberIds.length, "человек", "человека", "человек")}.`}
          </Note>
          <PeopleSearch people={people} query={query} onChange={onQuery} readOnly={disabled} />
        </View>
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
    <View style={styles.field}>
      <Caption>Название</Caption>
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
      <Note>{`Осталось символов: ${CHAT_GROUP_TITLE_MAX_LENGTH - title.length}`}</Note>
      {sameNamedCommunity ? (
        <Text
          accessibilityLiveRegion="polite"
          style={[styles.notice, { color: colors.text0, borderColor: colors.warning }]}
        >
          {nameCollisionText(sameNamedCommunity)}
        </Text>
      ) : null}
    </View>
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
    <View style={styles.field}>
      <OptionChips
        label={mode === "channel" ? "Община канала" : "Община"}
        options={mode === "channel" ? chips : [{ value: "", label: "Без общины" }, ...chips]}
        value={communityId}
        onChange={(id) => onChange({ communityId: id })}
        disabled={disabled}
      />
      {inactiveNote ? <Note>{inactiveNote}</Note> : null}
      {channelsHint ? <Note>{channelsHint}</Note> : null}
    </View>
  );
}

function Caption({ children }: PropsWithChildren) {
  const { colors } = useTheme();
  return <Text style={[styles.caption, { color: colors.text1 }]}>{children}</Text>;
}

function Note({ children }: PropsWithChildren) {
  const { colors } = useTheme();
  return <Text style={[styles.note, { color: colors.text1 }]}>{children}</Text>;
}

const styles = StyleSheet.create({
  form: { gap: 24, paddingBottom: 8 },
  field: { gap: 8 },
  heading: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  caption: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
  note: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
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
