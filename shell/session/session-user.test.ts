import { sessionUser } from "./session-user";

import { read } from "@/shell/api/schema";
import { needsOnboarding } from "@/shell/onboarding/onboarding-gate";

const anna = {
  id: "anna",
  email: "anna@portal.test",
  name: "Анна",
  spiritualName: "Ананда",
  displayName: "Ананда",
  avatarUrl: "/anna.png",
  gender: "female",
  spiritualStage: "devotee",
  lineage: "iskcon",
};
const optional = Object.keys(anna).filter((field) => field !== "id");

test.each(optional.flatMap((field) => [undefined, 7, { a: 1 }].map((value) => ({ field, value }))))(
  "with $value for $field the member keeps the rest, and is asked nothing anew",
  ({ field, value }) => {
    const user = read(sessionUser, JSON.parse(JSON.stringify({ ...anna, [field]: value })));
    const { [field]: _spoilt, ...rest } = anna as Record<string, string>;
    expect(user).toMatchObject(rest);
    expect(user && needsOnboarding(user)).toBe(false);
  },
);

test("a stage and a lineage from a later portal count as none, and are not asked for again", () => {
  const user = read(sessionUser, { ...anna, spiritualStage: "sannyasi", lineage: "new_math" });
  expect(user).toMatchObject({ spiritualStage: null, lineage: null });
  expect(user && needsOnboarding(user)).toBe(false);
});

test.each([{ gender: null }, { gender: "" }, { spiritualStage: null }, { spiritualStage: "" }])(
  "the questionnaire is owed by a member with %p",
  (none) => {
    const user = read(sessionUser, { ...anna, ...none });
    expect(user && needsOnboarding(user)).toBe(true);
  },
);

test.each([
  { displayName: "", shown: "" },
  { displayName: null, shown: "Ананда" },
  { displayName: null, spiritualName: " ", shown: "Анна" },
])("the member is shown as $shown", ({ shown, ...names }) => {
  expect(read(sessionUser, { ...anna, ...names })?.displayName).toBe(shown);
});
