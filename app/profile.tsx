import { Stack } from "expo-router";
import { useRef } from "react";
import { ActivityIndicator, StyleSheet, View, type TextInput } from "react-native";

import { PROFILE_FIELD_LIMITS, type ProfileForm } from "@/account/profile/profile-rules";
import { Field } from "@/account/profile/ui/profile-field";
import { ProfilePreview } from "@/account/profile/ui/profile-preview";
import { ProfileSiteLinksSection } from "@/account/profile/ui/profile-site-links-section";
import { useProfile, type Profile } from "@/account/profile/use-profile";
import { useProfileForm } from "@/account/profile/use-profile-form";
import { FormPage } from "@/shell/ui/form-page";
import { InlineNotice } from "@/shell/ui/inline-notice";
import { LoadFailure } from "@/shell/ui/load-failure";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { useTheme } from "@/shell/ui/use-theme";

/** For a field's hint. */
const ROOM_BELOW_FIELD = 88;

type FieldTexts = {
  key: keyof ProfileForm;
  label: string;
  placeholder: string;
  hint: string;
  multiline?: boolean;
  minHeight?: number;
};

const FIELDS: readonly FieldTexts[] = [
  {
    key: "name",
    label: "Имя",
    placeholder: "Как вас зовут",
    hint: "Мирское имя. Его видит администрация и поддержка; остальным показывается духовное, если оно заполнено.",
  },
  {
    key: "spiritualName",
    label: "Духовное имя",
    placeholder: "Необязательно",
    hint: "Заполнено — именно его увидят в переписке, в справочнике людей и в общинах. Пустое поле убирает его.",
  },
  {
    key: "statusLine",
    label: "Статус",
    placeholder: "«в Маяпуре до марта»",
    hint: "Короткая строка рядом с именем. Перенос строки не сохранится — статус стоит рядом с именем одной строкой.",
    multiline: true,
    minHeight: 88,
  },
  {
    key: "about",
    label: "О себе",
    placeholder: "Чем живёте, что практикуете",
    hint: "Рассказ один на весь портал: его показывают и в справочнике, и в Знакомствах.",
    multiline: true,
  },
];

export default function ProfileScreen() {
  const { colors } = useTheme();
  const { profile, error, loading, load } = useProfile();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Профиль" }} />
      {profile ? (
        <ProfileEditor profile={profile} />
      ) : error === null ? (
        <View style={styles.middle}>
          <ActivityIndicator size="large" accessibilityLabel="Загружаем профиль" color={colors.magenta} />
        </View>
      ) : (
        <LoadFailure message={error} retrying={loading} onRetry={load} />
      )}
    </>
  );
}

function ProfileEditor({ profile }: { profile: Profile }) {
  const { form, change, save, saving, notice, error, invalidField } = useProfileForm(profile);
  const inputs = useRef(new Map<keyof ProfileForm, TextInput>());

  const saveOrMend = () => {
    const mistaken = save();
    // It may have been scrolled away.
    if (mistaken) inputs.current.get(mistaken)?.focus();
  };
  return (
    <FormPage
      roomBelowField={ROOM_BELOW_FIELD}
      message={error}
      footer={
        <>
          {notice === null ? null : <InlineNotice tone="cyan" message={notice} />}
          <PrimaryButton label="Сохранить" busy={saving} onPress={saveOrMend} />
        </>
      }
    >
      <ProfilePreview profile={profile} form={form} />
      {FIELDS.map(({ key, ...texts }) => (
        <Field
          key={key}
          {...texts}
          ref={(input) => {
            if (input) inputs.current.set(key, input);
          }}
          value={form[key]}
          onChange={(text) => change({ [key]: text })}
          limit={PROFILE_FIELD_LIMITS[key]}
          editable={!saving}
          invalid={invalidField === key}
          isKept={notice !== null}
        />
      ))}
      <ProfileSiteLinksSection />
    </FormPage>
  );
}

const styles = StyleSheet.create({ middle: { flex: 1, alignItems: "center", justifyContent: "center" } });
