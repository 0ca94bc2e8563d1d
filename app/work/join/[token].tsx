import { Stack, useLocalSearchParams } from "expo-router";
import { useEffect } from "react";

import { useStartPath } from "@/account/onboarding/start-path";
import { buildPlatform } from "@/platform/build-config";
import { StartInstead } from "@/root/start-instead";
import { pendingWorkInvitation } from "@/services/work/pending-work-invitation";
import { WorkInvitationCard } from "@/services/work/ui/work-invitation-card";

/** Where an invitation to a work space leads. Whoever can't accept it yet comes back to it. */
export default function WorkInviteScreen() {
  const { token } = useLocalSearchParams<{ token: string }>();
  const isReady = useStartPath() === "/";
  return (
    <>
      {/* Phones have a way back of their own; that of a browser may lead out of the app. */}
      <Stack.Screen options={{ title: "Приглашение", headerShown: buildPlatform === "web" }} />
      {isReady ? <WorkInvitationCard key={token} token={token} /> : <ComeBackLater token={token} />}
    </>
  );
}

function ComeBackLater({ token }: { token: string }) {
  useEffect(() => pendingWorkInvitation.remember(token), [token]);
  return <StartInstead />;
}
