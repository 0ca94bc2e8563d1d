/*
 * Checks which words a member reads when a request is refused and when some photos of a published
 * post fail.
 */
import { describeBlogError, describeFailedPhotos } from "./blog-errors";

import { ApiError } from "@/shell/api/api-client";

const FALLBACK = "Не удалось.";
const refusal = (status: number, message: string) => new ApiError(status, message, null);

// The status can outrank the code: a 503 with "post_not_found" speaks of the server, and a 429
// with "daily_limit_reached" asks for a short wait. "constructor" must reach the fallback, as it
// would find an inherited property if the codes were looked up in a plain object.
test.each([
  [refusal(400, "title_too_long"), "Заголовок слишком длинный."],
  [refusal(404, "post_not_found"), "Пост не найден — возможно, его уже удалили."],
  [refusal(400, "Title must not be longer than 120"), FALLBACK],
  [refusal(400, "constructor"), FALLBACK],
  [refusal(413, "file_too_large"), "Фотографии слишком большие — каждая до 10 МБ."],
  [refusal(429, "daily_limit_reached"), "Слишком часто. Подождите немного и повторите."],
  [refusal(401, "Unauthorized"), "Сессия закончилась. Войдите снова."],
  [refusal(503, "post_not_found"), "Сервер временно недоступен. Попробуйте позже."],
  [refusal(0, "Нет связи."), "Нет связи."],
  [refusal(0, ""), "Нет соединения с сервером."],
  [new TypeError("Failed to fetch"), "Нет соединения с сервером."],
])("%s reads %s", (error, text) => {
  expect(describeBlogError(error, FALLBACK)).toBe(text);
});

// Each reason is told once however often it occurs: four "processing_failed" and one unknown code
// count as 5 photos but give two sentences.
test.each([
  [[], null],
  [["file_too_large"], "Пост опубликован, но 1 фотография не загрузилась: Файл слишком большой."],
  [
    ["file_too_large", "file_too_large"],
    "Пост опубликован, но 2 фотографии не загрузились: Файл слишком большой.",
  ],
  [
    ["processing_failed", "processing_failed", "processing_failed", "processing_failed", "moon_phase"],
    "Пост опубликован, но 5 фотографий не загрузились: Не удалось обработать фотографию. Не удалось загрузить.",
  ],
])("failed photos %j", (reasons, text) => {
  expect(describeFailedPhotos(reasons.map((reason) => ({ reason })))).toBe(text);
});
