import * as v from "valibot";

import { unreadLabel } from "@/chat/chat-formatting";
import { id, maybe, text, textOr } from "@/shell/api/schema";
import { daysAgo, formatDay, formatDayAndYear } from "@/shell/text/calendar";
import { twoDigits } from "@/shell/text/two-digits";

export const inboxItemSchema = v.object({
  id,
  title: textOr("Уведомление"),
  body: maybe(v.string()),
  category: text,
  /** What became of a work task. */
  mark: maybe(v.string()),
  /** The portal path of what the notification is about. */
  url: maybe(v.string()),
  createdAt: text,
  /** Null while unread. Without a word on it the item counts as read. */
  readAt: v.fallback(v.nullable(v.string()), ""),
});

export type InboxItem = v.InferOutput<typeof inboxItemSchema>;

/** The unread ones first, then a section for each day of read ones. */
export type InboxSection = { key: string; title: string; unread: boolean; data: InboxItem[] };

type Items = readonly InboxItem[];

export const INBOX_PAGE_SIZE = 20;
export const MAX_RELOAD = 100;
export const UNREAD_SECTION_TITLE = "Новое";

const isUnread = ({ readAt }: InboxItem) => readAt === null;

/** Items already there keep their place and their content. */
export function mergeInboxPages(current: Items, next: Items): InboxItem[] {
  const known = new Set(current.map(({ id }) => id));
  return [...current, ...next.filter(({ id }) => !known.has(id))];
}

export function markItemRead(items: Items, id: string, now: Date): InboxItem[] {
  const readAt = now.toISOString();
  return items.map((item) => (item.id === id && isUnread(item) ? { ...item, readAt } : item));
}

export function markAllItemsRead(items: Items, now: Date): InboxItem[] {
  const readAt = now.toISOString();
  return items.map((item) => (isUnread(item) ? { ...item, readAt } : item));
}

export function countUnreadItems(items: Items): number {
  return items.filter(isUnread).length;
}

export function buildInboxSections(items: Items, now: Date): InboxSection[] {
  const sections: InboxSection[] = [];
  const unread = items.filter(isUnread);
  if (unread.length > 0) {
    sections.push({ key: "unread", title: UNREAD_SECTION_TITLE, unread: true, data: unread });
  }
  for (const item of items) {
    if (isUnread(item)) continue;
    const date = new Date(item.createdAt);
    const key = `read-${dateKey(date)}`;
    let day = sections.at(-1);
    if (day?.key !== key) {
      day = { key, title: dayTitle(date, now), unread: false, data: [] };
      sections.push(day);
    }
    day.data.push(item);
  }
  return sections;
}

export function dayTitle(date: Date, now: Date): string {
  const days = daysAgo(date, now);
  if (Number.isNaN(days)) return "Ранее";
  if (days === 0) return "Сегодня";
  return days === 1 ? "Вчера" : formatDayAndYear(date, now);
}

/** How long ago a notification came: 5 мин назад, 2 ч назад, 3 марта. */
export function formatWhen(createdAt: string, now: Date): string {
  const date = new Date(createdAt);
  const minutes = Math.round((now.getTime() - date.getTime()) / 60_000);
  if (Number.isNaN(minutes)) return "";
  if (minutes < 1) return "только что";
  if (minutes < 60) return `${minutes} мин назад`;
  return minutes < 1440 ? `${Math.round(minutes / 60)} ч назад` : formatDay(date);
}

export function badgeLabel(count: number): string | null {
  return count > 0 ? unreadLabel(count) : null;
}

/** How many items to ask for to get a list of this length again. */
export function reloadSize(length: number): number {
  const whole = Number.isFinite(length) ? Math.trunc(length) : 0;
  return Math.min(Math.max(whole, INBOX_PAGE_SIZE), MAX_RELOAD);
}

/** The server's total covers the whole inbox, not what a search has found. */
export function unreadSectionCount(list: { items: Items; total: number; searchActive: boolean }): number {
  return list.searchActive ? countUnreadItems(list.items) : list.total;
}

/** 2024-03-05 in the phone's time zone. */
function dateKey(date: Date): string {
  if (Number.isNaN(date.getTime())) return "unknown";
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}
