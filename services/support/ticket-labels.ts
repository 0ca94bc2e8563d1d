/**
 * Holds the Russian labels of ticket statuses and categories, and derives their types from the
 * keys. Lookups take any string, since the server may send values that these tables lack, and
 * answer null for those so that the caller picks the fallback.
 */
export const TICKET_STATUS_LABELS = {
  open: "Новое",
  in_progress: "В работе",
  waiting_user: "Ждём ответа",
  resolved: "Решено",
  closed: "Закрыто",
} as const;

export const TICKET_CATEGORY_LABELS = {
  technical: "Техническая проблема",
  account: "Аккаунт и вход",
  billing: "Подписка и доступ",
  moderation: "Жалоба или модерация",
  partnership: "Сотрудничество",
  other: "Другое",
} as const;

export type SupportTicketStatus = keyof typeof TICKET_STATUS_LABELS;
export type SupportTicketCategory = keyof typeof TICKET_CATEGORY_LABELS;

/**
 * The type checks that each entry is a known category, not that all are listed, so a new category
 * has to be added here by hand.
 */
export const TICKET_CATEGORY_ORDER: readonly SupportTicketCategory[] = [
  "technical",
  "account",
  "billing",
  "moderation",
  "partnership",
  "other",
];

/** Null for a value that the portal has learned since. */
export function statusLabel(status: string): string | null {
  return labelIn(TICKET_STATUS_LABELS, status);
}

export function categoryLabel(category: string): string | null {
  return labelIn(TICKET_CATEGORY_LABELS, category);
}

function labelIn(labels: Readonly<Record<string, string>>, value: string): string | null {
  // The own-key check matters for names like "constructor", which would otherwise find an
  // inherited member instead of a label.
  return Object.hasOwn(labels, value) ? (labels[value] ?? null) : null;
}
