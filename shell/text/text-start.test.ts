import { textStart } from "./text-start";

test.each([
  { text: "Хлеб", max: 4, start: "Хлеб" },
  { text: "Хлеб", max: 3, start: "Хле" },
  { text: "Сад 🌸", max: 5, start: "Сад " },
  { text: "Сад 🌸🌿", max: 6, start: "Сад 🌸" },
  { text: "Мы 👨‍👩‍👧", max: 8, start: "Мы " },
  { text: "Да 👍🏽", max: 5, start: "Да " },
  { text: "Из 🇮🇳", max: 5, start: "Из " },
  { text: "Люблю ❤️", max: 7, start: "Люблю " },
  { text: "край", max: 3, start: "кра" },
])("$text has room for $max: $start", ({ text, max, start }) => {
  expect(textStart(text, max)).toBe(start);
});
