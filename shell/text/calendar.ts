import { twoDigits } from "./two-digits";

/** Dates of the phone's own time zone, as the app writes them. */

const MONTHS_GENITIVE = [
  "января",
  "февраля",
  "марта",
  "апреля",
  "мая",
  "июня",
  "июля",
  "августа",
  "сентября",
  "октября",
  "ноября",
  "декабря",
];

const DAY_MS = 86_400_000;

export function localMidnight(date: Date): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate());
}

/** Calendar days from the date to now: 1 for yesterday, negative for a later day, NaN for an invalid date. */
export function daysAgo(date: Date, now: Date): number {
  // Rounded, because a day with a clock change has 23 or 25 hours.
  return Math.round((localMidnight(now).getTime() - localMidnight(date).getTime()) / DAY_MS);
}

/** 09:05 */
export function formatTime(date: Date): string {
  return `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
}

/** 03.11 */
export function formatDayInDigits(date: Date): string {
  return `${twoDigits(date.getDate())}.${twoDigits(date.getMonth() + 1)}`;
}

/** 03.11.2025 */
export function formatDateInDigits(date: Date): string {
  return `${formatDayInDigits(date)}.${date.getFullYear()}`;
}

/** 3 марта */
export function formatDay(date: Date): string {
  return `${date.getDate()} ${MONTHS_GENITIVE[date.getMonth()]}`;
}

/** 3 марта, and 3 марта 2023 when that is not the current year. */
export function formatDayAndYear(date: Date, now: Date): string {
  const year = date.getFullYear();
  return year === now.getFullYear() ? formatDay(date) : `${formatDay(date)} ${year}`;
}
