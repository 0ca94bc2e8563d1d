import { router, useSegments } from "expo-router";
import { useEffect } from "react";

import { pendingWorkInvitation } from "@/services/work/pending-work-invitation";
import { useSession } from "@/shell/session/session-context";

/**
 * Takes somebody who had to sign in first, or to answer the questionnaire, back to the invitation they came with. It
 * has no way out but back, so it waits for the tabs to lie beneath it. Draws nothing.
 */
export function WorkInvitationReturn() {
  // Only the member's record tells whether the questionnaire is owed.
  const { user, registerBeforeSignOut } = useSession();
  const isKnown = user !== null;
  const atTabs = useSegments()[0] === "(tabs)";

  useEffect(() => {
    if (!isKnown || !atTabs) return;
    const token = pendingWorkInvitation.take();
    if (token !== null) router.push({ pathname: "/work/join/[token]", params: { token } });
  }, [isKnown, atTabs]);

  // It was this member's, not the next one's.
  useEffect(() => registerBeforeSignOut(pendingWorkInvitation.take), [registerBeforeSignOut]);

  return null;
}
