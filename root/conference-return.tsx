import { router } from "expo-router";
import { useEffect } from "react";

import { useOnboardingGate } from "@/account/onboarding/onboarding-gate";
import { pendingConference } from "@/group-calls/conferences/pending-conference";
import { useSession } from "@/shell/session/session-context";

/**
 * Takes a guest who had to sign in first, or to answer the questionnaire, back to the invitation they accepted.
 * Draws nothing.
 */
export function ConferenceReturn() {
  const { status } = useSession();
  const { visible } = useOnboardingGate();

  useEffect(() => {
    if (status !== "signed" || visible) return;
    const token = pendingConference.take();
    // On top of the tabs, where the way back from the conference leads.
    if (token !== null) router.navigate({ pathname: "/j/[token]", params: { token } });
  }, [status, visible]);

  return null;
}
