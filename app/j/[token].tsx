import { router, useLocalSearchParams } from "expo-router";
import { ScrollView, StyleSheet } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { useStartPath } from "@/account/onboarding/start-path";
import { parseConferenceToken } from "@/group-calls/conferences/conference-token";
import { InvitationCard } from "@/group-calls/conferences/ui/invitation-card";
import { useConferenceInvitation } from "@/group-calls/conferences/use-conference-invitation";
import { useSession } from "@/shell/session/session-context";
import { confirmTap } from "@/shell/ui/haptics";
import { useTheme } from "@/shell/ui/use-theme";

/** Where an invitation's link leads, for members and guests alike. */
export default function ConferenceLinkScreen() {
  const { token } = useLocalSearchParams<{ token: string }>();
  const { status } = useSession();
  return <Invitation key={`${status} ${token}`} token={parseConferenceToken(token)} />;
}

function Invitation({ token }: { token: string | null }) {
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const start = useStartPath();
  const { step, invite, signIn } = useConferenceInvitation(token);
  return (
    <ScrollView
      style={{ backgroundColor: colors.bg0 }}
      contentContainerStyle={[styles.content, { paddingTop: top + 24, paddingBottom: bottom + 24 }]}
    >
      <InvitationCard
        step={step}
        invite={invite}
        onAccept={() => {
          confirmTap();
          signIn();
        }}
        onClose={() => router.dismissTo(start)}
      />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, justifyContent: "center", paddingHorizontal: 16 },
});
