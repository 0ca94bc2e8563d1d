import {
  asksLineage,
  buildOnboardingSubmit,
  DEFAULT_ANSWERS,
  initialValues,
  onboardingSteps,
  stepError,
} from "./onboarding-model";

const devotee = {
  ...DEFAULT_ANSWERS,
  hasMentor: true,
  hasCommunity: true,
  hasSpiritualName: true,
  participatesInService: true,
};
const bothSteps = onboardingSteps(null);
const genderOnly = onboardingSteps("yogi");

test("a member who has a stage is asked for the gender alone", () => {
  expect(genderOnly).toEqual(["Кто вы"]);
  expect(bothSteps).toEqual(["Кто вы", "Ваш путь"]);
});

test("the gender can't be skipped, a known one is chosen already", () => {
  expect(stepError("Кто вы", initialValues(null))).toBe(
    "Выберите пол — без него Знакомства не покажут вас никому.",
  );
  expect(stepError("Кто вы", initialValues("female"))).toBeNull();
  expect(stepError("Ваш путь", initialValues(null))).toBeNull();
});

test("only a devotee who answers the path questions is asked for the lineage", () => {
  expect(asksLineage(bothSteps, devotee)).toBe(true);
  expect(asksLineage(bothSteps, DEFAULT_ANSWERS)).toBe(false);
  expect(asksLineage(genderOnly, devotee)).toBe(false);
});

test.each([
  {
    name: "a devotee with a lineage",
    values: { gender: "male", answers: devotee, lineage: "ipbys" },
    steps: bothSteps,
    sent: { profile: { gender: "male", lineage: "ipbys" }, answers: devotee },
  },
  {
    name: "a devotee who skipped the lineage",
    values: { gender: "male", answers: devotee, lineage: "" },
    steps: bothSteps,
    sent: { profile: { gender: "male" }, answers: devotee },
  },
  {
    name: "a lineage chosen before the answers changed",
    values: { gender: "female", answers: DEFAULT_ANSWERS, lineage: "ipbys" },
    steps: bothSteps,
    sent: { profile: { gender: "female" }, answers: DEFAULT_ANSWERS },
  },
  {
    name: "the gender step alone",
    values: { gender: "female", answers: devotee, lineage: "ipbys" },
    steps: genderOnly,
    sent: { profile: { gender: "female" }, answers: null },
  },
] as const)("sends for $name", ({ values, steps, sent }) => {
  expect(buildOnboardingSubmit(values, steps)).toEqual(sent);
});
