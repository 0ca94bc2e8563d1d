/*
 * Lays a few changed answers over a base that gives "seeker" and checks the resulting stage,
 * around the threshold for "devotee" and down the later checks.
 */
import { detectSpiritualStage, type SpiritualStageAnswers } from "./spiritual-stage";

const START: SpiritualStageAnswers = {
  interest: "beginning",
  regularPractice: "none",
  currentFocus: "curiosity",
  hasMentor: false,
  hasCommunity: false,
  hasSpiritualName: false,
  participatesInService: false,
};
/**
 * Three signals, one short of the threshold, so a single further one tips the result to "devotee".
 */
const THREE_TIES = { hasMentor: true, hasCommunity: true, hasSpiritualName: true };

// Devotional service with a service community makes only two signals and matches no later check,
// hence "seeker". "Daily" with a capital letter matches nothing either.
test.each([
  [{}, "seeker"],
  [{ ...THREE_TIES, participatesInService: true }, "devotee"],
  [THREE_TIES, "seeker"],
  [{ ...THREE_TIES, regularPractice: "strict_daily" }, "devotee"],
  [{ regularPractice: "strict_daily" }, "yogi"],
  [{ regularPractice: "daily" }, "yogi"],
  [{ currentFocus: "deep_practice" }, "yogi"],
  [{ interest: "devotional_service", currentFocus: "service_community" }, "seeker"],
  [{ regularPractice: "sometimes", interest: "deepening" }, "yogi"],
  [{ regularPractice: "sometimes" }, "practitioner"],
  [{ currentFocus: "basic_practice" }, "practitioner"],
  [{ interest: "learning" }, "practitioner"],
  [{ interest: "", regularPractice: "Daily", currentFocus: "?" }, "seeker"],
])("%j makes a %s", (answers, stage) => {
  expect(detectSpiritualStage({ ...START, ...answers })).toBe(stage);
});
