/*
 * Picks the text for a failure: no connection unless the server answered with an ApiError, then
 * the status text, the error's message or a general sentence.
 */
import { ApiError } from "@/shell/api/api-client";
import { statusText } from "@/shell/api/error-text";

export function describeServicesError(error: unknown): string {
  if (!(error instanceof ApiError)) return "Нет соединения с сервером.";
  return statusText(error.status) ?? (error.message || "Не удалось загрузить сервисы.");
}
