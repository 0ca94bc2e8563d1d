import { createContext, use } from "react";

import type { SessionUser } from "@/shell/session/session-user";
import type { SessionStatus } from "@/shell/session/session-context";

/** How the member closed the questionnaire in this run of the app. */
export type Dismissal = "deferred" | "done" | null;

export type OnboardingGate = {
  /** The questionnaire is owed now. */
  visible: boolean;
  defer: () => void;
  complete: () => void;
};

type Member = Pick<SessionUser, "gender" | "spiritualStage" | "answersKnown">;

/** Asked on a guess, the questionnaire would replace answers that the member has given. */
export function needsOnboarding({ gender, spiritualStage, answersKnown }: Member): boolean {
  return answersKnown && (!gender || !spiritualStage);
}

type GateState = { status: SessionStatus; user: Member | null; dismissal: Dismissal };

export function shouldShowOnboarding({ status, user, dismissal }: GateState): boolean {
  return status === "signed" && dismissal === null && user !== null && needsOnboarding(user);
}

/** Signing out forgets the dismissal: the next member is judged afresh. */
export function nextDismissal(previous: Dismissal, status: SessionStatus): Dismissal {
  return status === "signed" ? previous : null;
}

export const OnboardingGateContext = createContext<OnboardingGate | null>(null);

export function useOnboardingGate(): OnboardingGate {
  const gate = use(OnboardingGateContext);
  if (!gate) throw new Error("useOnboardingGate вне OnboardingGateProvider");
  return gate;
}
