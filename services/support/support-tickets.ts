/*
 * Turns tickets and messages into the texts that the list and the thread show, and holds the
 * limits for what a member writes. Labels come from the ticket-labels tables, which answer null
 * for a value they don't know, and each function here decides what then takes its place. The
 * functions that show times take the current moment as a parameter, so one moment can serve a
 * whole list.
 */
import type { SupportTicket, SupportTicketMessage } from "./support-api";
import { categoryLabel, statusLabel, TICKET_CATEGORY_LABELS } from "./ticket-labels";

import { formatDateInDigits, formatDayInDigits, formatTime } from "@/shell/text/calendar";

/** The longest subject of a ticket, and the longest text of a ticket or a reply. */
export const SUPPORT_SUBJECT_MAX = 160;
/**
 * An attached device report counts towards this as well: a report of 131 signs and its two line
 * breaks leave 3867 for the member's text.
 */
export const SUPPORT_MESSAGE_MAX = 4000;

export const SUPPORT_EMPTY = {
  title: "Обращений пока нет",
  body: "Если что-то не работает или непонятно — напишите нам. Ответ придёт сюда и уведомлением.",
};

export type SupportTicketRow = {
  title: string;
  status: string;
  details: string;
  awaitsUser: boolean;
  /**
   * Holds the title, status and details in one text, with a sentence more when support waits for
   * the member.
   */
  accessibilityLabel: string;
};

/** Support has answered, and the next word is the member's. */
export function awaitsUser(status: string): boolean {
  return status === "waiting_user";
}

/**
 * A status this app doesn't know leaves the ticket open to replies.
 */
export function acceptsReplies(status: string): boolean {
  return status !== "closed";
}

/** 05.03, 09:07, and 05.03.2024, 09:07 when that is not the current year; empty for what is no time. */
export function formatTicketTime(text: string, now = new Date()): string {
  const time = new Date(text);
  // An unreadable text gives a Date whose time is NaN. It has to be caught before the year is
  // compared and the parts are formatted.
  if (Number.isNaN(time.getTime())) return "";
  // Both years are local ones, so a time close to New Year belongs to the year that the member's
  // clock shows.
  const isThisYear = time.getFullYear() === now.getFullYear();
  return `${isThisYear ? formatDayInDigits(time) : formatDateInDigits(time)}, ${formatTime(time)}`;
}

export function describeTicketRow(ticket: SupportTicket, now = new Date()): SupportTicketRow {
  const { number, subject } = ticket;
  // An unknown status is shown as the server sent it, while an unknown category below falls back
  // to "Другое".
  const status = statusLabel(ticket.status) ?? ticket.status;
  // Judged by the raw status, so a change of wording in the labels doesn't affect it.
  const awaited = awaitsUser(ticket.status);
  // Nothing is filtered here: the details have three parts in every row, even when the time is
  // empty.
  const details = [
    categoryLabel(ticket.category) ?? TICKET_CATEGORY_LABELS.other,
    formatTicketTime(ticket.lastMessageAt, now),
    ticket.firstResponseAt === null ? "ждёт первого ответа" : "поддержка ответила",
  ].join(" · ");
  return {
    title: `№${number} · ${subject}`,
    status,
    details,
    awaitsUser: awaited,
    accessibilityLabel: [
      `Обращение ${number}: ${subject}`,
      status,
      awaited && "Поддержка ждёт вашего ответа",
      details,
    ]
      .filter(Boolean)
      .join(". "),
  };
}

/** The line under a ticket's subject. */
export function describeTicket({ status, category, createdAt }: SupportTicket, now = new Date()): string {
  // Unlike in the list, an unknown status or category is left out, and the date of creation may
  // stand alone.
  return [statusLabel(status), categoryLabel(category), `создано ${formatTicketTime(createdAt, now)}`]
    .filter(Boolean)
    .join(" · ");
}

/**
 * Every other author type counts as the member. The reply sender relies on this too when it looks
 * for a reply that has arrived.
 */
export function isFromSupport({ authorType }: Pick<SupportTicketMessage, "authorType">): boolean {
  return authorType === "admin";
}

export function messageAuthor(message: Pick<SupportTicketMessage, "authorType" | "authorName">): string {
  // The author's name matters for support alone, and a null one gives the general name.
  return isFromSupport(message) ? (message.authorName ?? "Поддержка Talinkora") : "Вы";
}
