import { sessionUser } from "./session-user";

import { read } from "@/shell/api/schema";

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
const asked = ["gender", "spiritualStage"];

test.each(optional.flatMap((field) => [undefined, 7, { a: 1 }].map((value) => ({ field, value }))))(
  "with $value for $field the member keeps the rest, and an answer once given is not taken for none",
  ({ field, value }) => {
    const user = read(sessionUser, JSON.parse(JSON.stringify({ ...anna, [field]: value })));
    const { [field]: _spoilt, ...rest } = anna as Record<string, string>;
    expect(user).toMatchObject({ ...rest, answersKnown: !asked.includes(field) });
  },
);

test("a stage and a lineage from a later portal are not known, and not taken for none", () => {
  const user = read(sessionUser, { ...anna, spiritualStage: "sannyasi", lineage: "new_math" });
  expect(user).toMatchObject({ spiritualStage: null, lineage: null, answersKnown: false });
});

test.each([{ gender: null }, { gender: "" }, { spiritualStage: null }, { spiritualStage: "" }])(
  "a member with %p has given no answer",
  (none) => {
    const user = read(sessionUser, { ...anna, ...none });
    expect(user?.answersKnown).toBe(true);
    expect(user?.gender && user.spiritualStage).toBeFalsy();
  },
);

test.each([
  { displayName: "", shown: "" },
  { displayName: null, shown: "Ананда" },
  { displayName: null, spiritualName: " ", shown: "Анна" },
])("the member is shown as $shown", ({ shown, ...names }) => {
  expect(read(sessionUser, { ...anna, ...names })?.displayName).toBe(shown);
});
