import { useOnboardingGate } from "./onboarding-gate";

import { useSession } from "@/shell/session/session-context";

/** Where the app begins for whoever holds the phone now. */
export function useStartPath(): "/login" | "/onboarding" | "/" {
  const { status } = useSession();
  const { visible } = useOnboardingGate();
  if (status === "guest") return "/login";
  return visible ? "/onboarding" : "/";
}
