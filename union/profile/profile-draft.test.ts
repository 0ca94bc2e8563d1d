/*
 * Pins the draft rules of the profile editor with plain values: which source a field is taken
 * from, how typed numbers become values or refusals, how answers are worded, and when two tags are
 * the same. The functions are pure, so the cases need no rendering and don't depend on one
 * another. Refusals are compared by their full Russian text, so a change of wording breaks these
 * cases just as a change of a limit does.
 */
import type { UnionProfile } from "../records";
import {
  ageRangeValue,
  canAddCustomTag,
  listValue,
  parseAgeRange,
  parseBoundedNumber,
  toDraft,
  toggleTag,
} from "./profile-draft";
import { progressHint } from "./profile-draft-texts";

// Only null gives way, since the merge uses `??`: the empty `about` hides «Из анкеты», while the
// null status line lets the profile's status through.
test("the account's words come before the profile's, also when they are empty", () => {
  const profile = { about: "Из анкеты", status: "Из анкеты", diet: "vegan" } as UnionProfile;
  expect(toDraft(profile, { about: "", statusLine: null })).toMatchObject({
    about: "",
    status: "Из анкеты",
    diet: "vegan",
  });
  expect(toDraft(null, { about: null, statusLine: null })).toMatchObject({ format: "any", isActive: true });
});

// The trimmed text must be all digits before the range is looked at, so a sign, a point or an
// inner space gets the message about whole numbers. Leading zeros are harmless: " 0180 " is read
// as 180. Four hundred nines become Infinity, which is above 230 and so fails the range.
test.each([
  ["175", 175],
  [" 0180 ", 180],
  ["  ", null],
  ["17.5", "Нужно целое число."],
  ["-5", "Нужно целое число."],
  ["1 80", "Нужно целое число."],
  ["119", "От 120 до 230."],
  ["9".repeat(400), "От 120 до 230."],
])("a height of %s is %s", (text, result) => {
  const parsed = parseBoundedNumber(text, 120, 230);
  expect(parsed.ok ? parsed.value : parsed.message).toBe(result);
});

// The first bound is parsed first and its refusal returns at once, so "17" with «много» names only
// «от». Equal bounds pass, because only a greater «от» is refused.
test.each([
  { from: "17", to: "много", result: { ok: false, message: "Возраст «от»: От 18 до 100." } },
  { from: "30", to: "много", result: { ok: false, message: "Возраст «до»: Нужно целое число." } },
  { from: "30", to: "25", result: { ok: false, message: "Возраст «от» больше, чем «до»." } },
  { from: "", to: "40", result: { ok: true, min: null, max: 40 } },
  { from: "40", to: "40", result: { ok: true, min: 40, max: 40 } },
])("partners from $from to $to", ({ from, to, result }) => {
  expect(parseAgeRange(from, to)).toEqual(result);
});

test("values are worded for their row", () => {
  expect(ageRangeValue(null, null)).toBeNull();
  // An open end is worded with the limit on its side, 18 or 100.
  expect(ageRangeValue(null, 40)).toBe("от 18 до 40 лет");
  expect(ageRangeValue(30, null)).toBe("от 30 до 100 лет");
  expect(listValue([])).toBeNull();
  expect(listValue(["а", "б", "в"])).toBe("а, б, в");
  // Three entries are spelled out and the rest counted: 5 − 3 gives "+2".
  expect(listValue(["а", "б", "в", "г", "д"])).toBe("а, б, в +2");
});

describe("tags", () => {
  const full = Array.from({ length: 30 }, (_, index) => `слово ${index}`);

  test("are the same in any spelling", () => {
    // Both sides are trimmed and lower-cased for the comparison, but an added tag is stored
    // trimmed with its capitals kept.
    expect(toggleTag(["Йога ", "музыка"], " йога")).toEqual(["музыка"]);
    expect(toggleTag(["музыка"], " Пчёлы ")).toEqual(["музыка", "Пчёлы"]);
  });

  test("have room for thirty", () => {
    // A full list still allows removal: the new word leaves it as it was, a word already there
    // brings it to 29.
    expect(toggleTag(full, "пчёлы")).toEqual(full);
    expect(toggleTag(full, "слово 3")).toHaveLength(29);
  });

  // Length is measured after trimming, with 100 still allowed and 101 not. A word that matches a
  // preset is refused even with an empty list, since it can be picked there.
  test.each([
    { text: " пчёлы ", list: [], can: true },
    { text: "я".repeat(100), list: [], can: true },
    { text: "я".repeat(101), list: [], can: false },
    { text: " ", list: [], can: false },
    { text: "ЙОГА", list: [], can: false },
    { text: "Пчёлы", list: ["пчёлы"], can: false },
    { text: "пчёлы", list: full, can: false },
  ])("of one's own: $text", ({ text, list, can }) => {
    expect(canAddCustomTag(text, list, [{ value: "йога", label: "йога" }])).toBe(can);
  });
});

test("the hint asks for photos first", () => {
  const photos = { key: "photos" as const, filled: true };
  expect(progressHint({ percent: 90, items: [], next: null })).toMatch(/^Анкеты с фото/);
  expect(progressHint({ percent: 50, items: [photos], next: "diet" })).toBe("Дальше: Питание");
  expect(progressHint({ percent: 100, items: [photos], next: null })).toMatch(/^Анкета заполнена/);
});
