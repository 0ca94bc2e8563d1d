import { nameWithAge, profileDetailRows, profileSubtitle, tileAccessibilityLabel } from "./person-text";

test.each([
  [{ age: null, city: null, spiritualStage: null }, "—"],
  [{ age: 31, city: "", spiritualStage: null }, "31 год"],
  [{ age: 25, city: "Казань", spiritualStage: "devotee" }, "25 лет · Казань · Вайшнав"],
] as const)("under the name of %p stands %p", (person, subtitle) => {
  expect(profileSubtitle(person)).toBe(subtitle);
});

test("a tile tells the name, the match and what was decided", () => {
  const anna = { name: "Анна", age: 27 };
  expect(tileAccessibilityLabel(anna, 82, "like")).toBe("Анна, 27 — совместимость 82%, вы отправили запрос");
  expect(tileAccessibilityLabel({ ...anna, age: null }, 82, null)).toBe("Анна — совместимость 82%");
  expect(nameWithAge({ ...anna, age: 0 })).toBe("Анна, 0");
});

test("details that a profile leaves open take no line", () => {
  const nothing = {
    heightCm: null,
    childrenStatus: null,
    diet: null,
    regulativePrinciples: [],
    education: null,
    spiritualEducation: null,
    housing: null,
    income: null,
    pets: [],
  };
  expect(profileDetailRows(nothing)).toEqual([]);
  expect(
    profileDetailRows({
      ...nothing,
      heightCm: 180,
      regulativePrinciples: ["no_meat", "no_gambling"],
      income: "comfortable",
      pets: ["кошка", "собака"],
    }),
  ).toEqual([
    { label: "Рост", value: "180 см" },
    { label: "Регулирующие принципы", value: "не ем мясо, рыбу и яйца, не играю в азартные игры" },
    { label: "Достаток", value: "могу позволить многое" },
    { label: "Домашние животные", value: "кошка, собака" },
  ]);
});
