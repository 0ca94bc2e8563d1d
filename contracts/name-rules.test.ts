/*
 * Pins down two ways of judging a name: findNameError gives one message or null,
 * collectNameWarnings a list of hints that may be empty or hold several.
 */
import { collectNameWarnings, findNameError } from "./name-rules";

const EMPTY = "Имя не может быть пустым";
const LONG = "Имя не длиннее 80 символов";
const LINK = "Имя — это имя, а не ссылка или контакт";
const CHARACTERS = "Имя состоит из букв, пробелов и дефисов — без цифр и символов";
const NO_LETTERS = "Имя должно содержать буквы";
const SHORT = "Имя не короче 2 букв";

test.each([
  ["  Анна ", null],
  ["Анна-Мария", null],
  ["Д'Артаньян О’Нил мл.", null],
  ["Анна\n\tМария", null],
  ["WWW.Анна", null],
  ["И\u0306а", null],
  ["а".repeat(80), null],
  ["", EMPTY],
  [" \t\u00A0", EMPTY],
  ["а".repeat(81), LONG],
  ["𐐀".repeat(41), LONG],
  [`https://${"a".repeat(80)}`, LONG],
  ["http://a", LINK],
  ["Аннаwww.Мария", LINK],
  ["anna@mail.ru", LINK],
  ["t.me/anna", LINK],
  ["Анна @abc", LINK],
  ["Анна @ab", CHARACTERS],
  ["Анна2", CHARACTERS],
  ["-'.", NO_LETTERS],
  ["Я", SHORT],
  ["Я-", SHORT],
  ["е\u0308", SHORT],
])("the name %j: %s", (name, error) => {
  expect(findNameError(name)).toBe(error);
});

test("the message begins with the field's label", () => {
  expect(findNameError("", "Духовное имя")).toBe("Духовное имя не может быть пустым");
});

const CAPITALS = "Имя набрано заглавными буквами — обычно пишут как в паспорте.";
const SMALL = "Имя обычно пишут с заглавной буквы.";
const PHRASE = "Похоже на фразу, а не на имя — здесь ждут только имя.";
const MIXED = "В одном слове смешаны кириллица и латиница — так получается случайно.";
const REPEAT = "Буква повторяется три раза подряд — возможно, опечатка.";
const NO_VOWELS = "В слове нет гласных — похоже на набор символов.";

// Mixed alphabets count within one word, so "Иван John" passes. "Иван2" gets no hint, although
// findNameError refuses digits.
test.each([
  ["Иван", []],
  ["ИВАН", [CAPITALS]],
  ["ИВА", []],
  ["иван", [SMALL]],
  ["Иван да Марья и Пётр", [PHRASE]],
  ["Ивaн", [MIXED]],
  ["Иван John", []],
  ["Аннна", [REPEAT]],
  ["Ааарон", []],
  ["Врх", [NO_VOWELS]],
  ["иииван", [SMALL, REPEAT]],
  ["Иван2", []],
  ["", []],
])("hints for %j: %j", (name, hints) => {
  expect(collectNameWarnings(name)).toEqual(hints);
});
