import { router } from "expo-router";
import { useEffect } from "react";

import { pendingConference } from "@/shell/conference/pending-conference";
import { useSession } from "@/shell/session/session-context";

/** Takes a guest who had to sign in first back to the invitation they accepted. Draws nothing. */
export function ConferenceReturn() {
  const { status } = useSession();

  useEffect(() => {
    if (status !== "signed") return;
    const token = pendingConference.take();
    if (token !== null) router.replace({ pathname: "/j/[token]", params: { token } });
  }, [status]);

  return null;
}
