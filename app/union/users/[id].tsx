import { Stack, useLocalSearchParams, useRouter } from "expo-router";
import { ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { CentredText } from "@/shell/ui/centred-text";
import { LoadFailure } from "@/shell/ui/load-failure";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { CandidateAbout } from "@/union/candidate/ui/candidate-about";
import { CandidateActionCard } from "@/union/candidate/ui/candidate-action-card";
import { CandidateCompatibility } from "@/union/candidate/ui/candidate-compatibility";
import { CandidatePhoto } from "@/union/candidate/ui/candidate-photo";
import { CandidateSafety } from "@/union/candidate/ui/candidate-safety";
import { useCandidate } from "@/union/candidate/use-candidate";
import { useUnsavedProfile } from "@/union/profile/use-profile-editor";
import { UnionButton } from "@/union/ui/union-button";
import { UnionLoading } from "@/union/ui/union-states";

export default function UnionUserScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  useUnsavedProfile();
  return <CandidatePage key={id} id={id} />;
}

function CandidatePage({ id }: { id: string }) {
  const { bottom } = useSafeAreaInsets();
  const candidate = useCandidate(id);
  const { card, own, step, loadError, loading, load } = candidate;
  const header = (title: string) => <Stack.Screen options={{ headerShown: true, title }} />;

  if (loadError?.kind === "unavailable") {
    return (
      <>
        {header("Анкета")}
        <Unavailable />
      </>
    );
  }
  if (card === null || step === null) {
    return (
      <>
        {header("Анкета")}
        {loadError === null ? (
          <UnionLoading label="Загружаем анкету" />
        ) : (
          <LoadFailure message={loadError.message} retrying={loading} onRetry={load} />
        )}
      </>
    );
  }
  const { user, compatibility } = card;
  return (
    <>
      {header(user.name)}
      <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
        <CandidatePhoto card={card} own={own} />
        <View style={styles.body}>
          <CandidateAbout card={card} />
          {own || compatibility.breakdown.length === 0 ? null : (
            <CandidateCompatibility compatibility={compatibility} />
          )}
          <CandidateActionCard candidate={candidate} step={step} name={user.name} />
          {own ? null : <CandidateSafety candidate={candidate} user={user} />}
        </View>
      </ScrollView>
    </>
  );
}

function Unavailable() {
  const router = useRouter();
  const { colors } = useTheme();
  return (
    <View style={styles.unavailable}>
      <CentredText style={[styles.text, { color: colors.text1 }]}>
        Анкета недоступна: человек скрыл её или она больше не участвует в Знакомствах.
      </CentredText>
      <UnionButton
        kind="secondary"
        label="К анкетам"
        onPress={() => router.dismissTo("/union/recommendations")}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  body: { gap: 20, paddingHorizontal: 16, paddingTop: 16 },
  unavailable: { flex: 1, alignItems: "center", justifyContent: "center", gap: 16, padding: 24 },
  text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
