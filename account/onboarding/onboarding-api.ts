import type { OnboardingSubmit, SelfIdentificationAnswers } from "./onboarding-model";

import type { ApiClient } from "@/shell/api/api-client";
import { settleWithin } from "@/shell/settle-within";

export type OnboardingApi = {
  saveProfile(profile: OnboardingSubmit["profile"]): Promise<unknown>;
  submitAnswers(answers: SelfIdentificationAnswers): Promise<unknown>;
};

export function createOnboardingApi(api: ApiClient, signal?: AbortSignal): OnboardingApi {
  return {
    saveProfile: (profile) => api.request("/profile", { method: "PATCH", body: profile, signal }),
    submitAnswers: (answers) =>
      api.request("/self-identification/submit", { method: "POST", body: answers, signal }),
  };
}

export async function submitOnboarding(
  api: OnboardingApi,
  { profile, answers }: OnboardingSubmit,
): Promise<void> {
  await api.saveProfile(profile);
  if (answers) await api.submitAnswers(answers);
}

export const SUBMIT_LIMIT_MS = 20_000;

/**
 * A submission that a stalled connection can't hold for ever. Once given up, by the limit or by the caller,
 * it sends nothing more, so it can't overwrite what the member sends next.
 */
export async function submitInTime(
  api: ApiClient,
  submission: OnboardingSubmit,
  attempt: AbortController,
): Promise<void> {
  const outcome = await settleWithin(
    submitOnboarding(createOnboardingApi(api, attempt.signal), submission),
    SUBMIT_LIMIT_MS,
  );
  if (outcome?.ok) return;
  attempt.abort();
  throw outcome ? outcome.error : new Error(`No answer within ${SUBMIT_LIMIT_MS} ms`);
}
