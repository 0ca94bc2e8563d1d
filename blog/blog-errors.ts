/*
 * Turns errors and refusal codes into Russian sentences for the member. An error is judged by its
 * status first and by its code after that, with the caller's fallback last, while failed photos
 * are worded by their codes alone.
 */
import type { BlogPhotoFailure } from "./blog-api";

import { ApiError } from "@/shell/api/api-client";
import { statusText } from "@/shell/api/error-text";
import { plural } from "@/shell/text/plural";

/**
 * A Map, so that a code such as "constructor" finds nothing instead of an inherited property.
 */
const CODE_MESSAGES = new Map([
  ["post_empty", "Напишите что-нибудь или добавьте фотографию."],
  ["title_too_long", "Заголовок слишком длинный."],
  ["text_too_long", "Текст слишком длинный."],
  ["too_many_images", "Больше фотографий в один пост не поместится."],
  ["daily_limit_reached", "На сегодня постов достаточно — продолжите завтра."],
  ["image_upload_unavailable", "Загрузка фотографий сейчас недоступна."],
  ["unsupported_type", "Такой файл не подходит: нужен JPEG, PNG или WebP."],
  ["file_too_large", "Файл слишком большой."],
  ["processing_failed", "Не удалось обработать фотографию."],
  ["post_not_found", "Пост не найден — возможно, его уже удалили."],
  ["author_not_found", "Участник не найден."],
  ["not_your_post", "Это чужой пост."],
  ["repost_not_editable", "Репост не правится — поправить можно только исходный пост."],
]);

/** The words for a refusal, which the portal gives as a code. */
export function blogCodeMessage(code: string): string | null {
  return CODE_MESSAGES.get(code) ?? null;
}

/** The portal's own sentences are never shown: it words them for the site. */
export function describeBlogError(error: unknown, fallback: string): string {
  if (!(error instanceof ApiError)) return "Нет соединения с сервером.";
  const { status, message } = error;
  // With status 0 the message is shown as it stands, and an empty one gives way to the general
  // sentence.
  if (status === 0) return message || "Нет соединения с сервером.";
  if (status === 413) return "Фотографии слишком большие — каждая до 10 МБ.";
  // Stands before the lookup of codes, so "daily_limit_reached" with status 429 reads as "too
  // often" and its own entry is used only under other statuses.
  if (status === 429) return "Слишком часто. Подождите немного и повторите.";
  return statusText(status) ?? blogCodeMessage(message) ?? fallback;
}

/**
 * Goes by the status alone, whatever the code says.
 */
export function isBlogPostGone(error: unknown): boolean {
  return error instanceof ApiError && error.status === 404;
}

/** For a post that was published without some of its photos. */
export function describeFailedPhotos(failed: readonly BlogPhotoFailure[]): string | null {
  const count = failed.length;
  if (count === 0) return null;
  const photos = plural(
    count,
    "фотография не загрузилась",
    "фотографии не загрузились",
    "фотографий не загрузились",
  );
  // The set holds sentences and not codes, so two different unknown codes also end up as one "Не
  // удалось загрузить."
  const reasons = new Set(failed.map(({ reason }) => blogCodeMessage(reason) ?? "Не удалось загрузить."));
  return `Пост опубликован, но ${count} ${photos}: ${[...reasons].join(" ")}`;
}
