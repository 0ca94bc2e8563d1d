import type { RefObject } from "react";
import { StyleSheet, Text, type TextInput } from "react-native";

import { COMMUNITY_ADDRESS_MAX_LENGTH, isUnnamed } from "../community-draft";
import {
  COMMUNITY_JOIN_POLICY_LABELS,
  COMMUNITY_JOIN_POLICY_ORDER,
  COMMUNITY_KIND_LABELS,
  COMMUNITY_KIND_ORDER,
} from "../community-labels";
import type { NewCommunity } from "../use-new-community";
import { PlaceField } from "./place-field";

import { COMMUNITY_DESCRIPTION_MAX_LENGTH, COMMUNITY_NAME_MAX_LENGTH } from "@/contracts/communities";
import { Card } from "@/shell/ui/card";
import { FormField } from "@/shell/ui/form-field";
import { OptionChips } from "@/shell/ui/option-chips";
import { TextField } from "@/shell/ui/text-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

const KINDS = COMMUNITY_KIND_ORDER.map((value) => ({ value, label: COMMUNITY_KIND_LABELS[value] }));
const JOIN_POLICIES = COMMUNITY_JOIN_POLICY_ORDER.map((value) => ({
  value,
  label: COMMUNITY_JOIN_POLICY_LABELS[value],
}));

type Props = { community: NewCommunity; nameField: RefObject<TextInput | null> };

/** All that the portal asks of a new community. */
export function CommunityForm({ community, nameField }: Props) {
  const { colors } = useTheme();
  const { form, change, message, sending } = community;
  return (
    <>
      <Card>
        <Text style={[styles.notice, { color: colors.text1 }]}>
          Карточку увидит администрация портала и подтвердит её. Так справочник не зарастает дублями одной и
          той же ятры под разными названиями.
        </Text>
      </Card>
      <OptionChips
        label="Тип"
        options={KINDS}
        value={form.kind}
        onChange={(kind) => change({ kind })}
        disabled={sending}
      />
      <FormField label="Название">
        <TextField
          ref={nameField}
          invalid={message !== null && isUnnamed(form)}
          aria-label="Название общины"
          placeholder="Минская ятра"
          value={form.name}
          onChangeText={(name) => change({ name })}
          maxLength={COMMUNITY_NAME_MAX_LENGTH}
          readOnly={sending}
        />
      </FormField>
      <FormField label="Описание">
        <TextField
          aria-label="Описание общины"
          placeholder="Чем живёт община, когда собираетесь"
          value={form.description}
          onChangeText={(description) => change({ description })}
          maxLength={COMMUNITY_DESCRIPTION_MAX_LENGTH}
          readOnly={sending}
          multiline
        />
      </FormField>
      <PlaceField
        text={community.cityText}
        onChange={community.changeCity}
        chosen={form.location}
        searching={community.searching}
        suggestions={community.suggestions}
        onPick={community.pickPlace}
        readOnly={sending}
      />
      <FormField label="Адрес">
        <TextField
          aria-label="Адрес общины"
          placeholder="Необязательно"
          value={form.address}
          onChangeText={(address) => change({ address })}
          maxLength={COMMUNITY_ADDRESS_MAX_LENGTH}
          readOnly={sending}
        />
      </FormField>
      <OptionChips
        label="Как вступают"
        options={JOIN_POLICIES}
        value={form.joinPolicy}
        onChange={(joinPolicy) => change({ joinPolicy })}
        disabled={sending}
      />
    </>
  );
}

const styles = StyleSheet.create({ notice: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 } });
