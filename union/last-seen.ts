import type { UnionCandidate } from "./records";

import { daysAgo, formatTime } from "@/shell/text/calendar";
import { withPlural } from "@/shell/text/plural";

const MINUTE_MS = 60_000;
const HOUR_MS = 3_600_000;
const WEEKDAYS = [
  "в воскресенье",
  "в понедельник",
  "во вторник",
  "в среду",
  "в четверг",
  "в пятницу",
  "в субботу",
];

/** When a candidate was last here, as closely as the portal tells; null when there is nothing to say. */
export function lastSeenLabel(
  activity: UnionCandidate["activity"],
  lastSeenAt: string | null,
  now = new Date(),
): string | null {
  if (activity === null || activity === "long_ago") return null;
  if (activity === "online") return "В сети";
  const seen = new Date(lastSeenAt ?? NaN);
  const elapsed = now.getTime() - seen.getTime();
  if (Number.isNaN(elapsed)) return activity === "today" ? "Был(а) сегодня" : "Был(а) на этой неделе";
  if (elapsed < 0) return "В сети";
  // Before the calendar day: half an hour ago says more than yesterday, shortly after midnight.
  if (elapsed < HOUR_MS) {
    const minutes = Math.max(1, Math.floor(elapsed / MINUTE_MS));
    return `Был(а) ${withPlural(minutes, "минуту", "минуты", "минут")} назад`;
  }
  const days = daysAgo(seen, now);
  if (days === 0) {
    return `Был(а) ${withPlural(Math.floor(elapsed / HOUR_MS), "час", "часа", "часов")} назад`;
  }
  return `Был(а) ${days === 1 ? "вчера" : WEEKDAYS[seen.getDay()]} в ${formatTime(seen)}`;
}
