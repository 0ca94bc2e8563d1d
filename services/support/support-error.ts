/*
 * Turns a failed support request into a text for the member and a flag that says whether trying
 * again makes sense. The kind of error decides first, then its status, and for some failures the
 * action as well. Each branch ends in again or final, which set the flag.
 */
import { ApiError } from "@/shell/api/api-client";

export type SupportAction = "load" | "reply" | "create";
export type SupportErrorText = {
  message: string;
  /** Whether another try may bring something else. */
  retryable: boolean;
};

export function describeSupportError(error: unknown, action: SupportAction): SupportErrorText {
  // Whatever is not an ApiError has no status to go by and is told as a lost connection. For a
  // reply or a new ticket the text adds that what was written is kept.
  if (!(error instanceof ApiError)) {
    return again(
      action === "load"
        ? "Нет соединения с сервером. Проверьте интернет."
        : "Нет соединения с сервером — текст сохранён, отправьте снова, когда появится сеть.",
    );
  }
  const { status, message } = error;
  if (status === 401) return final("Сессия закончилась. Войдите снова.");
  if (status === 404) return final("Обращение не найдено — возможно, оно создано под другим аккаунтом.");
  // Not retryable, although waiting helps: an immediate second try would meet the same limit.
  if (status === 429) {
    return final(
      action === "create"
        ? "Обращений за час уже пять — это предел. Допишите в уже открытое обращение или попробуйте через час."
        : "Слишком много сообщений подряд. Подождите немного и отправьте снова.",
    );
  }
  // An empty message counts as none, hence || and not ??.
  if (status === 400) return final(message || "Проверьте поля формы.");
  // Comes before the general case so that the server's own message, such as "Bad gateway", isn't
  // shown to the member.
  if (status >= 500) return again("Сервер поддержки временно недоступен. Попробуйте позже.");
  return again(message || "Не получилось. Попробуйте ещё раз.");
}

function again(message: string): SupportErrorText {
  return { message, retryable: true };
}

function final(message: string): SupportErrorText {
  return { message, retryable: false };
}
