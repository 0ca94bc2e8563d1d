import { useRouter } from "expo-router";
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { UnionButton } from "../../ui/union-button";
import { UnionNav } from "../../ui/union-nav";
import type { UnionApi } from "../../union-api";
import { intentionSum } from "../intentions";
import type { ProfileAutosaveState } from "../profile-autosave";
import { GalleryEditor } from "./gallery-editor";
import { ProfileAboutSection } from "./profile-about-section";
import { ProfileGoalsSection } from "./profile-goals-section";
import { ProfileInterestsSection } from "./profile-interests-section";
import { ProfilePrivacySection } from "./profile-privacy-section";
import { ProfileProgress } from "./profile-progress";
import { ProfileSection } from "./profile-section";
import type { SectionProps } from "./profile-section-props";
import { ProfileStatusSection } from "./profile-status-section";

import { confirmTap } from "@/shell/ui/haptics";
import { InlineError } from "@/shell/ui/inline-error";
import { PersonKeyboardAwareScroll } from "@/shell/ui/keyboard";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** For the button and the message below a field. */
const ROOM_BELOW_FIELD = 140;

type Props = Pick<SectionProps, "autosave" | "profile"> &
  Pick<ProfileAutosaveState, "saveState" | "saveError"> & { unionApi: UnionApi; incomingPending: number };

/** The member's own matchmaking profile. Every change of it saves itself. */
export function ProfileForm({ autosave, profile, saveState, saveError, unionApi, incomingPending }: Props) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const [error, setError] = useState<SectionProps["error"]>(null);
  const section: SectionProps = { autosave, profile, error, onError: setError };

  const create = () => {
    confirmTap();
    autosave.change({});
    void autosave.saveNow();
  };
  return (
    <PersonKeyboardAwareScroll
      bottomOffset={ROOM_BELOW_FIELD}
      // A save may take lines away above: the next answer must not slip from under the finger. It works for the direct
      // children only.
      maintainVisibleContentPosition={{ minIndexForVisible: 0 }}
      style={styles.fill}
      contentContainerStyle={[styles.form, { paddingBottom: bottom + 32 }]}
    >
      <View style={styles.nav}>
        <UnionNav active="profile" incomingPending={incomingPending} />
      </View>
      {profile.hasProfile ? null : (
        <Text style={[styles.welcome, { color: colors.text0 }]}>
          Добро пожаловать! Чтобы увидеть подходящих людей, заполните анкету: отметьте цели и расскажите о
          себе.
        </Text>
      )}
      <ProfileProgress completeness={profile.completeness} saveState={saveState} />
      <ProfileSection title="Фото">
        <GalleryEditor unionApi={unionApi} onChanged={() => void autosave.refreshCompleteness()} />
      </ProfileSection>
      <ProfileStatusSection {...section} unionApi={unionApi} />
      <ProfileGoalsSection {...section} />
      <ProfileAboutSection {...section} />
      <ProfileInterestsSection {...section} />
      <ProfilePrivacySection {...section} />
      {saveError === null ? null : <InlineError message={saveError} />}
      {profile.hasProfile ? (
        <WaysOn memberId={profile.account.id} />
      ) : (
        <UnionButton
          label="Создать анкету"
          busy={saveState === "saving"}
          disabled={intentionSum(profile.weights) !== 100}
          onPress={create}
        />
      )}
    </PersonKeyboardAwareScroll>
  );
}

/** Where a member goes whose profile is there. */
function WaysOn({ memberId }: { memberId: string }) {
  const router = useRouter();
  return (
    <>
      <UnionButton label="Смотреть анкеты" onPress={() => router.replace("/union/recommendations")} />
      <UnionButton
        kind="secondary"
        label="Как меня видят"
        accessibilityHint="Открывает вашу анкету так, как её видят другие"
        onPress={() => router.push({ pathname: "/union/users/[id]", params: { id: memberId } })}
      />
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  form: { gap: 16, paddingHorizontal: 16 },
  // From edge to edge, with its own room around it.
  nav: { marginHorizontal: -16, marginBottom: -8 },
  welcome: { fontFamily: fonts.bodyMedium, fontSize: 16, lineHeight: 23 },
});
