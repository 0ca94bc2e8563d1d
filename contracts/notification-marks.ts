/*
 * Narrows unknown values to two closed sets of marks, giving null for anything else. The second
 * set is built from the first, so whatever parses as a task status also parses as a notification
 * mark.
 */
import { isOneOf } from "./option-list";

const TASK_STATUS_MARKS = ["in_progress", "testing", "review", "done", "rework"] as const;
export type TaskStatusMark = (typeof TASK_STATUS_MARKS)[number];

const NOTIFICATION_MARKS = ["comment", "foreign", ...TASK_STATUS_MARKS] as const;
export type NotificationMark = (typeof NOTIFICATION_MARKS)[number];

export function parseTaskStatusMark(value: unknown): TaskStatusMark | null {
  return isOneOf(TASK_STATUS_MARKS, value) ? value : null;
}

export function parseNotificationMark(value: unknown): NotificationMark | null {
  return isOneOf(NOTIFICATION_MARKS, value) ? value : null;
}
