import { useRouter } from "expo-router";
import { StyleSheet, View } from "react-native";

import { UnionButton } from "../../ui/union-button";
import type { UnionApi } from "../../union-api";
import { useProfileStatus } from "../use-profile-status";
import { FieldLabel } from "./field-label";
import { PortalFieldRow } from "./portal-field-row";
import { ProfileSection } from "./profile-section";
import { errorOf, type SectionProps } from "./profile-section-props";

import { STATUS_LINE_MAX_LENGTH } from "@/contracts/profile";
import { InlineError } from "@/shell/ui/inline-error";
import { TextField } from "@/shell/ui/text-field";
import { hitTarget } from "@/shell/ui/theme";

/** What the member says of themselves on the whole portal. */
export function ProfileStatusSection({
  autosave,
  unionApi,
  profile: { draft },
  error,
  onError,
}: SectionProps & { unionApi: UnionApi }) {
  const router = useRouter();
  const message = errorOf("status", error);
  const status = useProfileStatus({
    autosave,
    unionApi,
    saved: draft.status ?? null,
    onError: (next) => onError(next === null ? null : { field: "status", message: next }),
  });
  return (
    <ProfileSection title="Статус">
      <View style={styles.field}>
        <FieldLabel
          label="Короткий статус"
          hint="Одна фраза, которую увидят первой. Видна на всём портале."
        />
        <TextField
          aria-label="Короткий статус"
          placeholder="Расскажите что-нибудь…"
          value={status.text}
          // All of it shows, but it is one line wherever others see it.
          multiline
          submitBehavior="blurAndSubmit"
          onChangeText={(text) => status.change(text.replace(/\n+/g, " "))}
          maxLength={STATUS_LINE_MAX_LENGTH}
          invalid={message !== null}
          isKept={!status.canSave}
          style={styles.text}
        />
        <View style={styles.buttons}>
          <UnionButton
            grow
            label="Сохранить статус"
            busy={status.saving}
            disabled={!status.canSave}
            onPress={status.save}
          />
          <UnionButton
            grow
            kind="secondary"
            label="Придумать"
            busy={status.generating}
            onPress={status.generate}
          />
        </View>
        {message === null ? null : <InlineError message={message} />}
      </View>
      <PortalFieldRow
        label="О себе"
        value={draft.about || null}
        empty="Не заполнено — расскажите о себе в профиле"
        action={{ label: "В профиле", onPress: () => router.push("/profile") }}
      />
    </ProfileSection>
  );
}

const styles = StyleSheet.create({
  field: { gap: 10 },
  text: { minHeight: hitTarget, paddingVertical: 10 },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
