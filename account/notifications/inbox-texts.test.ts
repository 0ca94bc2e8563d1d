/*
 * Pins the Russian wording of the inbox: the label spoken for a card, the answer for keys that
 * have no text, and the sentence told for each kind of failed load.
 */
import {
  cardAccessibilityLabel,
  categoryLabel,
  describeInboxError,
  describeInboxMoreError,
  markView,
} from "./inbox-texts";

import { ApiError } from "@/shell/api/api-client";

const card = { title: "Смета", when: "2 ч назад", category: "work", unread: true };

test.each([
  [
    { ...card, body: "Поправьте суммы", mark: "rework" },
    "Не прочитано. Работа. Смета. Поправьте суммы. Статус: На доработку. 2 ч назад",
  ],
  [{ ...card, body: "", mark: "other", category: "garden", unread: false, when: "" }, "Смета"],
])("a card is spoken with what it has", (spoken, label) => {
  expect(cardAccessibilityLabel(spoken)).toBe(label);
});

test("a key that only objects know has neither label nor mark", () => {
  // An object literal used as a table would answer "constructor" with an inherited function. The
  // lookup has to give null for it, as for any unknown key.
  expect([categoryLabel("constructor"), markView("constructor"), markView(null)]).toEqual([null, null, null]);
});

// The last two columns are the texts for the first load and for the continuation. They part only
// in the 404 row, where neither the status nor a message supplies a sentence.
test.each([
  [new TypeError("x is undefined"), "Нет соединения с сервером.", "Нет соединения с сервером."],
  [new ApiError(0, "", null), "Нет соединения с сервером.", "Нет соединения с сервером."],
  [new ApiError(0, "Нет связи", null), "Нет связи", "Нет связи"],
  [new ApiError(401, "no", null), "Сессия закончилась. Войдите снова.", "Сессия закончилась. Войдите снова."],
  [new ApiError(429, "Подождите", null), "Подождите", "Подождите"],
  [new ApiError(404, "", null), "Не удалось загрузить уведомления.", "Не удалось загрузить продолжение."],
])("%s is told as %s", (error, first, more) => {
  expect([describeInboxError(error), describeInboxMoreError(error)]).toEqual([first, more]);
});
