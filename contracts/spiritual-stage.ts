/*
 * Turns questionnaire answers into one audience stage, trying the stages from the most demanding
 * down. Signals for "devotee" are counted first, then a single answer is enough for "yogi" or
 * "practitioner", and "seeker" is what remains. Unknown strings match nothing, so they never raise
 * the stage.
 */
import type { AudienceStage } from "./audience-stages";

/** The answers of the onboarding questionnaire that decide about the stage. */
export interface SpiritualStageAnswers {
  /** "beginning", "learning", "deepening" or "devotional_service" */
  interest: string;
  /** "none", "sometimes", "daily" or "strict_daily" */
  regularPractice: string;
  /** "curiosity", "basic_practice", "deep_practice" or "service_community" */
  currentFocus: string;
  hasMentor: boolean;
  hasCommunity: boolean;
  hasSpiritualName: boolean;
  participatesInService: boolean;
}

const DEVOTEE_SIGNALS_MIN = 4;

export function detectSpiritualStage(answers: SpiritualStageAnswers): AudienceStage {
  const { interest, regularPractice, currentFocus } = answers;

  // Seven signals of equal weight, of which any four suffice. Three ties plus "strict_daily" make
  // 4; with "daily" instead the count stays at 3 and the next check gives "yogi".
  const devoteeSignals = [
    answers.hasMentor,
    answers.hasCommunity,
    answers.hasSpiritualName,
    answers.participatesInService,
    interest === "devotional_service",
    currentFocus === "service_community",
    regularPractice === "strict_daily",
  ].filter(Boolean).length;
  if (devoteeSignals >= DEVOTEE_SIGNALS_MIN) return "devotee";

  // "strict_daily" counts here as well, because below the threshold it would otherwise fall
  // through to "seeker".
  const practisesDaily = regularPractice === "daily" || regularPractice === "strict_daily";
  if (practisesDaily || interest === "deepening" || currentFocus === "deep_practice") return "yogi";

  if (regularPractice === "sometimes" || interest === "learning" || currentFocus === "basic_practice") {
    return "practitioner";
  }
  return "seeker";
}
