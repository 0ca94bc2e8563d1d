import { useState, type PropsWithChildren } from "react";

import {
  nextDismissal,
  OnboardingGateContext,
  shouldShowOnboarding,
  type Dismissal,
} from "./onboarding-gate";

import { useSession } from "@/shell/session/session-context";

export function OnboardingGateProvider({ children }: PropsWithChildren) {
  const { status, user } = useSession();
  const [held, setHeld] = useState<{ status: typeof status; dismissal: Dismissal }>({
    status,
    dismissal: null,
  });
  if (held.status !== status) setHeld({ status, dismissal: nextDismissal(held.dismissal, status) });

  // Judged by the status of the moment: a call that comes after the sign-out must not bind the next member.
  const [operations] = useState(() => {
    const dismiss = (as: Dismissal) =>
      setHeld((current) => ({ ...current, dismissal: nextDismissal(as, current.status) }));
    return { defer: () => dismiss("deferred"), complete: () => dismiss("done") };
  });

  const visible = shouldShowOnboarding({ status, user, dismissal: held.dismissal });
  return <OnboardingGateContext value={{ visible, ...operations }}>{children}</OnboardingGateContext>;
}
