/*
 * Words the date of a post and of its last edit, giving null or an empty string when the value
 * can't be read.
 */
import { daysAgo, formatDay, formatDayAndYear, formatTime } from "@/shell/text/calendar";

/** 5 марта, 09:07, and 5 марта 2024 in another year. Empty when the date can't be read. */
export function blogPostDate(value: string, now = new Date()): string {
  const date = new Date(value);
  if (Number.isNaN(date.getTime())) return "";
  return date.getFullYear() === now.getFullYear()
    ? `${formatDay(date)}, ${formatTime(date)}`
    : formatDayAndYear(date, now);
}

export function blogEditedLabel(editedAt: string | null | undefined, createdAt: string): string | null {
  // `new Date(null)` would be a valid day in 1970, so a missing value is turned into NaN first.
  const edited = new Date(editedAt || NaN);
  if (Number.isNaN(edited.getTime())) return null;
  return daysAgo(new Date(createdAt), edited) === 0
    ? `изменено в ${formatTime(edited)}`
    : `изменено ${formatDay(edited)}`;
}
