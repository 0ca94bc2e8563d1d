/*
 * Puts a past call into words for the member who looks at it. Direction and companion follow from
 * comparing the caller's id with `selfId`, duration and date from the call's timestamps; the
 * summary line joins these pieces.
 */
import type { PastCall, ChatCallParty } from "./call-records";

import { daysAgo, formatDateInDigits, formatTime } from "@/shell/text/calendar";
import { twoDigits } from "@/shell/text/two-digits";

export type CallDirection = "incoming" | "outgoing";

export const CALL_STATUS_LABEL: ReadonlyMap<string, string> = new Map([
  ["ringing", "звонок шёл"],
  ["accepted", "разговор"],
  ["declined", "отклонён"],
  ["missed", "пропущен"],
  ["cancelled", "отменён"],
  ["ended", "завершён"],
  ["failed", "не состоялся"],
]);

export function isMissedCall(status: string): boolean {
  // Direction plays no part: an outgoing call that was declined counts as well.
  return status === "missed" || status === "declined";
}

type Parties = Pick<PastCall, "caller" | "callee">;

export function callDirection({ caller }: Parties, selfId: string): CallDirection {
  // A `selfId` that isn't the caller's, even an empty one, gives "incoming"; callCompanion then
  // returns the caller, so the two agree.
  return caller.id === selfId ? "outgoing" : "incoming";
}

export function callCompanion({ caller, callee }: Parties, selfId: string): ChatCallParty {
  return caller.id === selfId ? callee : caller;
}

/** 45 с, 2 мин 05 с; null for a call that nobody answered or that still runs. */
export function callDuration({
  answeredAt,
  endedAt,
}: Pick<PastCall, "answeredAt" | "endedAt">): string | null {
  if (!answeredAt || !endedAt) return null;
  // An end before the answer counts as 0. Math.max passes NaN on, so an unreadable date reaches
  // the check below. Rounding comes before the split: 119.6 s becomes 120 and reads "2 мин 00 с".
  const total = Math.max(0, Math.round((Date.parse(endedAt) - Date.parse(answeredAt)) / 1000));
  if (Number.isNaN(total)) return null;
  const minutes = Math.floor(total / 60);
  return minutes > 0 ? `${minutes} мин ${twoDigits(total % 60)} с` : `${total} с`;
}

/** 14:05 for a call of today, 03.11.2025 for an earlier one. */
export function formatCallDate(iso: string, now = new Date()): string {
  const date = new Date(iso);
  if (Number.isNaN(date.getTime())) return "";
  return daysAgo(date, now) === 0 ? formatTime(date) : formatDateInDigits(date);
}

/** исходящий · видео · завершён · 2 мин 05 с · 14:30 */
export function callSummaryLine(call: PastCall, selfId: string, now = new Date()): string {
  const parts = [
    callDirection(call, selfId) === "incoming" ? "входящий" : "исходящий",
    call.kind === "video" ? "видео" : null,
    CALL_STATUS_LABEL.get(call.status) ?? call.status,
    callDuration(call),
    formatCallDate(call.createdAt, now),
  ];
  // Drops a null duration and the empty date of an unreadable timestamp; "0 с" is a non-empty text
  // and stays.
  return parts.filter(Boolean).join(" · ");
}
