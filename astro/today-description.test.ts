import type { AstroToday } from "./astro-api";
import { describeToday, todayStateOf } from "./today-description";

import { ApiError } from "@/shell/api/api-client";

const NOTHING: AstroToday = {
  moonRashi: null,
  moonNakshatra: null,
  moonBhava: null,
  currentMahadasha: null,
  currentAntardasha: null,
  interpretation: null,
  text: "",
};
const STAND_IN = "Текст рекомендации сейчас недоступен.";
const BASIS = "Основа расчёта: Дом от натальной лагны, целые знаки; сидерический зодиак Лахири";

test.each<[string, Partial<AstroToday>, string, string[]]>([
  [
    "a day without a recommendation",
    {
      moonRashi: 1,
      moonNakshatra: 1,
      moonBhava: 5,
      currentMahadasha: { lord: "sun" },
      currentAntardasha: { lord: "moon" },
    },
    `Луна сегодня в знаке Меша, в 5-й бхаве. ${STAND_IN}`,
    ["Луна: Меша, Ашвини, 5-я бхава", "Период: Сурья — Чандра"],
  ],
  ["a house alone", { moonBhava: 5 }, `Луна сегодня в 5-й бхаве. ${STAND_IN}`, ["Луна: 5-я бхава"]],
  ["nothing at all", {}, STAND_IN, []],
  ["half a period", { currentMahadasha: { lord: "sun" }, currentAntardasha: { lord: null } }, STAND_IN, []],
  ["blanks for a text", { text: " \n", interpretation: { stage: "house_sign" } }, STAND_IN, [BASIS]],
  ["a text alone", { text: " Отдохните. " }, "Отдохните.", []],
  [
    "a full reading",
    { text: "Отдохните.", interpretation: { stage: "house_sign_nakshatra" } },
    "Отдохните.",
    [BASIS, "В рекомендации: Дом, знак и накшатра Луны; период показан справочно"],
  ],
  [
    "a shorter reading",
    { text: "Отдохните.", interpretation: { stage: "house_sign" } },
    "Отдохните.",
    [BASIS, "В рекомендации: Дом и знак Луны; накшатра и период показаны справочно"],
  ],
])("describes %s", (_name, known, text, facts) => {
  const described = describeToday({ ...NOTHING, ...known });
  expect(described.text).toBe(text);
  expect(described.pending).toBe(text.endsWith(STAND_IN));
  expect(described.facts.map(({ label, value }) => `${label}: ${value}`)).toEqual(facts);
});

test("a member without birth data is no failure", () => {
  expect(todayStateOf({ kind: "loaded", today: null })).toEqual({ kind: "needs-birth-data" });
  expect(todayStateOf({ kind: "failed", error: new ApiError(503, "", null) })).toEqual({
    kind: "error",
    message: "Сервер временно недоступен. Попробуйте позже.",
  });
});
