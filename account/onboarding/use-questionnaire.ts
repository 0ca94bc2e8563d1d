/*
 * Walks a new member through the questionnaire one step at a time and sends the answers after the
 * last one. Moving forward checks the current step first, and on the last step it starts the
 * submission instead of raising the index. A submission saves the answers, reloads the user and
 * only then completes the onboarding gate. One abort controller held in a ref marks the submission
 * under way and ties it to the life of the screen.
 */
import { useEffect, useRef, useState } from "react";

import { describeProfileError } from "../profile/profile-api";
import { submitInTime } from "./onboarding-api";
import { useOnboardingGate } from "./onboarding-gate";
import {
  buildOnboardingSubmit,
  initialValues,
  onboardingSteps,
  stepError,
  type OnboardingValues,
} from "./onboarding-model";

import { useSession } from "@/shell/session/session-context";
import { settleWithin } from "@/shell/settle-within";
import { confirmTap } from "@/shell/ui/haptics";

const RELOAD_LIMIT_MS = 8000;

/** The first-run questionnaire: its steps and answers, and their way to the server. */
export function useQuestionnaire() {
  const { api, user, reloadUser } = useSession();
  const { complete } = useOnboardingGate();
  // Computed once on mount, so a later change of user can't swap the list under stepIndex.
  const [steps] = useState(() => onboardingSteps(user?.spiritualStage ?? null));
  const [values, setValues] = useState(() => initialValues(user?.gender ?? null));
  const [stepIndex, setStepIndex] = useState(0);
  const [submitting, setSubmitting] = useState(false);
  const [message, setMessage] = useState<string | null>(null);
  const attempt = useRef<AbortController | null>(null);
  useEffect(() => () => attempt.current?.abort(), []);

  const step = steps[stepIndex] ?? "Кто вы";
  const isLastStep = stepIndex === steps.length - 1;

  /** A message about the former answers would only confuse beside a new one. */
  const change = (part: Partial<OnboardingValues>) => {
    setMessage(null);
    setValues((current) => ({ ...current, ...part }));
  };

  const submit = async () => {
    // A ref changes at once, while submitting only shows after a render, so a quick second tap
    // stops here. Failure clears the ref to allow another try; success leaves it set.
    if (attempt.current) return;
    const current = new AbortController();
    attempt.current = current;
    setSubmitting(true);
    try {
      await submitInTime(api, buildOnboardingSubmit(values, steps), current);
    } catch (error) {
      attempt.current = null;
      setMessage(describeProfileError(error, "Не удалось сохранить ответы."));
      setSubmitting(false);
      return;
    }
    // The screen may have gone while the answers were being sent; then neither the haptic nor
    // complete() may follow.
    if (current.signal.aborted) return;
    await settleWithin(reloadUser(), RELOAD_LIMIT_MS);
    confirmTap();
    complete();
  };

  const forward = () => {
    const error = stepError(step, values);
    setMessage(error);
    if (error) return;
    if (isLastStep) void submit();
    else setStepIndex(stepIndex + 1);
  };

  const back = () => {
    setMessage(null);
    setStepIndex(stepIndex - 1);
  };

  return { steps, step, stepIndex, isLastStep, values, change, submitting, message, forward, back };
}
