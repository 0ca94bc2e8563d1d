/*
 * Pins down the words a member reads for each kind of failure, and whether another try is offered.
 * Each case gives an error and the action that met it, since the same error can read differently
 * when loading, replying or creating.
 */
import { describeSupportError, type SupportAction } from "./support-error";

import { ApiError } from "@/shell/api/api-client";

/**
 * An empty message stands for a server that gave no words of its own, which brings out the
 * fallback texts.
 */
const api = (status: number, message = "") => new ApiError(status, message, undefined);

// The server's words are shown for 400 and 403, but "Bad gateway" of a 503 is not. A 409 without
// words gets the general text and may be tried again.
test.each<[Error, SupportAction, string, boolean]>([
  [new TypeError("Network request failed"), "load", "Нет соединения с сервером. Проверьте интернет.", true],
  [
    new TypeError("Network request failed"),
    "reply",
    "Нет соединения с сервером — текст сохранён, отправьте снова, когда появится сеть.",
    true,
  ],
  [api(401), "load", "Сессия закончилась. Войдите снова.", false],
  [api(404), "load", "Обращение не найдено — возможно, оно создано под другим аккаунтом.", false],
  [
    api(429),
    "create",
    "Обращений за час уже пять — это предел. Допишите в уже открытое обращение или попробуйте через час.",
    false,
  ],
  [api(429), "reply", "Слишком много сообщений подряд. Подождите немного и отправьте снова.", false],
  [api(400, "Обращение закрыто"), "reply", "Обращение закрыто", false],
  [api(400), "create", "Проверьте поля формы.", false],
  [api(503, "Bad gateway"), "load", "Сервер поддержки временно недоступен. Попробуйте позже.", true],
  [api(403, "Нет доступа"), "load", "Нет доступа", true],
  [api(409), "reply", "Не получилось. Попробуйте ещё раз.", true],
])("%p on %p", (error, action, message, retryable) => {
  expect(describeSupportError(error, action)).toEqual({ message, retryable });
});
