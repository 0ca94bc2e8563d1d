import { Stack, useLocalSearchParams } from "expo-router";
import { useEffect } from "react";

import { WorkInvitationCard } from "@/components/work/work-invitation-card";
import { buildPlatform } from "@/platform/build-config";
import { StartInstead } from "@/shell/root/start-instead";
import { useStartPath } from "@/shell/root/start-path";
import { pendingWorkInvitation } from "@/shell/work-invitation/pending-work-invitation";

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
