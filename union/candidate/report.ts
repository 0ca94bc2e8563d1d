import type { LabelledOption } from "../labels";

import { textStart } from "@/shell/text/text-start";

export const REPORT_REASONS = [
  { value: "spam", label: "Спам или реклама" },
  { value: "harassment", label: "Оскорбления, домогательства" },
  { value: "fake_profile", label: "Фейковый профиль" },
  { value: "inappropriate_content", label: "Недопустимый контент" },
  { value: "offline_safety", label: "Небезопасное поведение вне сервиса" },
  { value: "other", label: "Другое" },
] as const satisfies readonly LabelledOption[];

export type ReportReason = (typeof REPORT_REASONS)[number]["value"];

/** The most that the portal takes. */
export const REPORT_COMMENT_MAX = 1000;

/** What is sent of a typed comment; null when it says nothing. */
export function reportComment(text: string): string | null {
  return textStart(text.trim(), REPORT_COMMENT_MAX) || null;
}
