/*
 * Turns the keys and errors of the notification inbox into Russian text. Categories and marks are
 * looked up in two fixed maps, and a key that is not there gives null, so the part can be left out
 * instead of showing a raw key. The spoken label of a card is built from the same lookups. Both
 * error functions share one helper and differ only in their last resort.
 */
import { ApiError } from "@/shell/api/api-client";
import { statusText } from "@/shell/api/error-text";
import type { ThemeColors } from "@/shell/ui/theme";

export type MarkView = { label: string; border: keyof ThemeColors };

const CATEGORIES: ReadonlyMap<string, string> = new Map([
  ["announcements", "От администрации"],
  ["notices", "Объявления"],
  ["chat", "Общение"],
  ["calls", "Звонки"],
  ["connections", "Союз"],
  ["support", "Поддержка"],
  ["transits", "Астрология"],
  ["market", "Рынок"],
  ["motivation", "Мотивация"],
  ["music", "Музыка"],
  ["work", "Работа"],
  ["travel", "Путешествия"],
]);

const MARKS: ReadonlyMap<string, MarkView> = new Map([
  ["in_progress", { label: "В работе", border: "blue" }],
  ["testing", { label: "На тестирование", border: "violet" }],
  ["review", { label: "На проверке", border: "warning" }],
  ["done", { label: "Выполнено", border: "cyan" }],
  ["rework", { label: "На доработку", border: "magenta" }],
  ["comment", { label: "Комментарий", border: "gold" }],
  ["foreign", { label: "Чужое", border: "text2" }],
]);

export function categoryLabel(category: string): string | null {
  return CATEGORIES.get(category) ?? null;
}

export function markView(mark: string | null | undefined): MarkView | null {
  // A missing mark goes the same way as an unknown one and ends as null.
  return MARKS.get(mark ?? "") ?? null;
}

export function markAccessibilityLabel({ label }: MarkView): string {
  return `Статус: ${label}`;
}

type SpokenCard = {
  title: string;
  body?: string | null;
  /** How long ago it came. */
  when: string;
  category: string;
  unread: boolean;
  mark?: string | null;
};

export function cardAccessibilityLabel({ title, body, when, category, unread, mark }: SpokenCard): string {
  const view = markView(mark);
  // The order here is the order of speech. Parts that are false, null or empty are filtered out
  // before joining, so no stray full stop is left: a read card with an unknown category, no body
  // and no time is just its title.
  return [
    unread && "Не прочитано",
    categoryLabel(category),
    title,
    body,
    view && markAccessibilityLabel(view),
    when,
  ]
    .filter(Boolean)
    .join(". ");
}

export function cardAccessibilityHint(opensSite: boolean): string {
  return opensSite
    ? "Этого раздела нет в приложении — откроется сайт в браузере"
    : "Откроет то, о чём уведомление";
}

export function describeInboxError(error: unknown): string {
  return describe(error, "Не удалось загрузить уведомления.");
}

export function describeInboxMoreError(error: unknown): string {
  return describe(error, "Не удалось загрузить продолжение.");
}

function describe(error: unknown, fallback: string): string {
  const noConnection = "Нет соединения с сервером.";
  // Whatever is not an ApiError is told as a lost connection, a TypeError included.
  if (!(error instanceof ApiError)) return noConnection;
  // The sentence for the status wins over the error's own message. `||` lets an empty message fall
  // through: status 0 then means no connection, and a 404 gets the fallback.
  return statusText(error.status) ?? (error.message || (error.status === 0 ? noConnection : fallback));
}
