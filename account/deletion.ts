import type { AccountDeletionStatus } from "./deletion-api";

import { formatDay } from "@/shell/text/calendar";

export function isDeletionScheduled({ pendingDeletionAt }: AccountDeletionStatus): boolean {
  return pendingDeletionAt !== null && pendingDeletionAt !== undefined;
}

/** 8 января 2027 г, in local time. The sentence around it brings the full stop. */
export function formatDeletionDate(iso: string): string {
  const date = new Date(iso);
  return `${formatDay(date)} ${date.getFullYear()} г`;
}

export function deletionSentence({ deletionEligibleAt }: AccountDeletionStatus): string {
  return `Аккаунт будет удалён${deletionEligibleAt ? ` ${formatDeletionDate(deletionEligibleAt)}` : ""}.`;
}
