/*
 * Runs one error through each way of choosing a text: no ApiError, status 0, the photo limit, a
 * wording by status, the server's message and the fallback. The 401 row shows that a technical
 * "jwt expired" never reaches the member.
 */
import { describeProfileError } from "./profile-api";

import { ApiError } from "@/shell/api/api-client";

test.each([
  [new TypeError("Network request failed"), "Нет соединения с сервером."],
  [new ApiError(0, "Нет связи с сервером.", null), "Нет связи с сервером."],
  [new ApiError(401, "jwt expired", null), "Сессия закончилась. Войдите снова."],
  [new ApiError(413, "too large", null), "Фото слишком большое — до 5 МБ."],
  [new ApiError(429, "Подождите немного", null), "Подождите немного"],
  [new ApiError(503, "bad gateway", null), "Сервер временно недоступен. Попробуйте позже."],
  [new ApiError(400, "", null), "Не вышло."],
])("words %p", (error, text) => {
  expect(describeProfileError(error, "Не вышло.")).toBe(text);
});
