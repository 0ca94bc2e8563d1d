import type { ProfileUpdate } from "../profile/profile-api";

import type { AudienceStage } from "@/contracts/audience-stages";
import type { LineageId } from "@/contracts/lineages";
import { detectSpiritualStage } from "@/contracts/spiritual-stage";

export type SelfIdentificationAnswers = {
  interest: "beginning" | "learning" | "deepening" | "devotional_service";
  regularPractice: "none" | "sometimes" | "daily" | "strict_daily";
  currentFocus: "curiosity" | "basic_practice" | "deep_practice" | "service_community";
  hasMentor: boolean;
  hasCommunity: boolean;
  hasSpiritualName: boolean;
  participatesInService: boolean;
  wantsRecommendations: boolean;
};

export const DEFAULT_ANSWERS: SelfIdentificationAnswers = {
  interest: "beginning",
  regularPractice: "none",
  currentFocus: "curiosity",
  hasMentor: false,
  hasCommunity: false,
  hasSpiritualName: false,
  participatesInService: false,
  wantsRecommendations: true,
};

export type Gender = "male" | "female";

/** The empty text stands for no choice yet. */
export type OnboardingValues = {
  gender: Gender | "";
  answers: SelfIdentificationAnswers;
  lineage: LineageId | "";
};

/** A step is named by its title. */
export type OnboardingStep = "Кто вы" | "Ваш путь";

export type OnboardingSubmit = {
  profile: Pick<ProfileUpdate, "gender" | "lineage">;
  /** null when the member wasn't asked. */
  answers: SelfIdentificationAnswers | null;
};

export function onboardingSteps(spiritualStage: AudienceStage | null): OnboardingStep[] {
  return spiritualStage ? ["Кто вы"] : ["Кто вы", "Ваш путь"];
}

export function initialValues(gender: string | null): OnboardingValues {
  return {
    gender: gender === "male" || gender === "female" ? gender : "",
    answers: DEFAULT_ANSWERS,
    lineage: "",
  };
}

export function asksLineage(steps: readonly OnboardingStep[], answers: SelfIdentificationAnswers): boolean {
  return steps.includes("Ваш путь") && detectSpiritualStage(answers) === "devotee";
}

/** What keeps the member on a step. */
export function stepError(step: OnboardingStep, values: OnboardingValues): string | null {
  return step === "Кто вы" && !values.gender
    ? "Выберите пол — без него Знакомства не покажут вас никому."
    : null;
}

export function buildOnboardingSubmit(
  { gender, answers, lineage }: OnboardingValues,
  steps: readonly OnboardingStep[],
): OnboardingSubmit {
  return {
    profile: {
      ...(gender && { gender }),
      ...(lineage && asksLineage(steps, answers) && { lineage }),
    },
    answers: steps.includes("Ваш путь") ? answers : null,
  };
}
