import type { OnboardingSubmit, SelfIdentificationAnswers } from "./onboarding-model";
import { createProfileApi } from "./profile-api";

import type { ApiClient } from "@/shell/api/api-client";
import { settleWithin } from "@/shell/settle-within";

export type OnboardingApi = {
  saveProfile(profile: OnboardingSubmit["profile"]): Promise<unknown>;
  submitAnswers(answers: SelfIdentificationAnswers): Promise<unknown>;
};

export function createOnboardingApi(api: ApiClient): OnboardingApi {
  return {
    saveProfile: createProfileApi(api).update,
    submitAnswers: (answers) => api.request("/self-identification/submit", { method: "POST", body: answers }),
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
  const attemptApi: ApiClient = {
    request: (path, options) => api.request(path, { ...options, signal: attempt.signal }),
  };
  const outcome = await settleWithin(
    submitOnboarding(createOnboardingApi(attemptApi), submission),
    SUBMIT_LIMIT_MS,
  );
  if (outcome?.ok) return;
  attempt.abort();
  throw outcome ? outcome.error : new Error(`No answer within ${SUBMIT_LIMIT_MS} ms`);
}
