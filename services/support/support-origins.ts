import type { SupportTicketCategory } from "./ticket-labels";

type OriginPreset = {
  /** What support reads of where the member was. */
  label: string;
  subject: string;
  category: SupportTicketCategory;
};

/** The screens from which a member turns to support, and what the form then starts with. */
export const SUPPORT_ORIGINS = {
  chat: { label: "Переписка", subject: "Не открывается переписка", category: "technical" },
  wellness: {
    label: "Здоровье — ответ сканера",
    subject: "Сканер состава не ответил",
    category: "technical",
  },
  notifications: { label: "Уведомления", subject: "Не загружаются уведомления", category: "technical" },
} as const satisfies Record<string, OriginPreset>;

export type SupportOrigin = keyof typeof SUPPORT_ORIGINS;

/** What a route's parameter says; null unless it is one of the origins. */
export function parseSupportOrigin(value: unknown): SupportOrigin | null {
  const key: unknown = Array.isArray(value) ? value[0] : value;
  return isOrigin(key) ? key : null;
}

function isOrigin(key: unknown): key is SupportOrigin {
  return typeof key === "string" && Object.hasOwn(SUPPORT_ORIGINS, key);
}
