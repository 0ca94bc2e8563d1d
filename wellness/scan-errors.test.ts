import { describeScanError, type ScanFailure } from "./scan-errors";

import { ApiError } from "@/shell/api/api-client";

test.each<[number, string, ScanFailure["kind"], RegExp, boolean]>([
  [404, "Нет такого", "not-found", /^Товара с таким штрихкодом/, false],
  [400, "Проверьте цифры", "bad-barcode", /^Проверьте цифры$/, false],
  [400, "", "bad-barcode", /^Штрихкод не распознан/, false],
  [422, "", "bad-photo", /слова «Состав»/, false],
  [401, "Unauthorized", "session", /^Сессия закончилась/, false],
  [429, "Too many", "server", /^Слишком много проверок/, true],
  [503, "База обновляется", "server", /^База обновляется$/, true],
  [409, "Уже есть", "unknown", /^Уже есть$/, true],
  [0, "Нет связи", "unknown", /^Нет связи$/, true],
])("%i with the message «%s» is told as %s", (status, message, kind, text, retryable) => {
  const failure = { kind, message: expect.stringMatching(text), retryable };
  expect(describeScanError(new ApiError(status, message, null))).toEqual(failure);
});

test("without an answer a member in a shop is sent towards the exit", () => {
  const { kind, message, retryable } = describeScanError(new TypeError("Network request failed"));
  expect([kind, retryable]).toEqual(["offline", true]);
  expect(message).toMatch(/попробуйте у выхода/);
});
