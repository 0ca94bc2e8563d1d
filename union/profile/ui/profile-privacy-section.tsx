import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import {
  CONTACT_MODE_LABELS,
  contactModeHint,
  FORMAT_LABELS,
  PRIVACY_FIELDS,
  PRIVACY_LABELS,
} from "../profile-draft-texts";
import { ChoiceChips } from "./choice-chips";
import { ProfileSection } from "./profile-section";
import type { SectionProps } from "./profile-section-props";

import { CheckRow } from "@/shell/ui/check-row";
import { FieldNote } from "@/shell/ui/form-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Who meets the member, how, and what they see. */
export function ProfilePrivacySection({ autosave: { change }, profile: { draft } }: SectionProps) {
  const { colors } = useTheme();
  return (
    <ProfileSection title="Общение и приватность">
      <ChoiceChips
        allowEmpty={false}
        label="Формат общения"
        options={FORMAT_LABELS}
        value={draft.format}
        onChange={(format) => change({ format })}
      />
      <CheckRow
        label="Готов(а) к переезду"
        checked={draft.relocationReady}
        onChange={(relocationReady) => change({ relocationReady })}
      />
      <Noted
        note={
          draft.isActive ? null : "Анкета исчезнет из подбора, но существующие связи и переписки останутся."
        }
      >
        <CheckRow
          label="Показывать анкету в подборе"
          checked={draft.isActive}
          onChange={(isActive) => change({ isActive })}
        />
      </Noted>
      <Noted note="Страницу сервиса видят гости и поисковики — без входа на портал. На неё попадают только фото, проверенные администрацией, и только поля, открытые «всем». Галочку можно снять в любой момент.">
        <CheckRow
          label="Показывать анкету на публичной странице Знакомств"
          checked={draft.showcaseOptIn}
          onChange={(showcaseOptIn) => change({ showcaseOptIn })}
        />
      </Noted>
      <Noted note="Анкета остаётся в подборе, но отправить вам запрос смогут только те, у кого значок «Проверен». Уже существующие связи и переписки останутся.">
        <CheckRow
          label="Принимать запросы только от подтверждённых администрацией"
          checked={draft.requestsFromVerifiedOnly}
          onChange={(requestsFromVerifiedOnly) => change({ requestsFromVerifiedOnly })}
        />
      </Noted>
      <ChoiceChips
        allowEmpty={false}
        label="Кто может со мной связаться"
        hint={contactModeHint(draft.contactMode)}
        options={CONTACT_MODE_LABELS}
        value={draft.contactMode}
        onChange={(contactMode) => change({ contactMode })}
      />
      <Text role="heading" style={[styles.heading, { color: colors.text0 }]}>
        Что видно другим
      </Text>
      {PRIVACY_FIELDS.map(({ value: field, label }) => (
        <ChoiceChips
          key={field}
          allowEmpty={false}
          label={label}
          options={PRIVACY_LABELS}
          value={draft.privacy[field]}
          onChange={(visibility) => change({ privacy: { ...draft.privacy, [field]: visibility } })}
        />
      ))}
    </ProfileSection>
  );
}

function Noted({ note, children }: { note: string | null; children: ReactNode }) {
  return (
    <View style={styles.noted}>
      {children}
      {note === null ? null : <FieldNote>{note}</FieldNote>}
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  noted: { gap: 8 },
});
