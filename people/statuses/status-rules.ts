import type { ChatStatus, StatusAuthor } from "./statuses-api";

import type { ChatConversation } from "@/chat/records";
import type { StatusRingCounts } from "@/shell/ui/ring-arcs";

/** A place in a list of authors, and in the statuses of the one there. */
export type StatusPosition = { author: number; status: number };

const CLIP_SECONDS = { unknown: 15, min: 1, max: 60 };
/** Time to take a status in, and to read on where it says more. */
const READING_MS = { min: 5000, max: 12_000, perCharacter: 40 };
const SHORT_TEXT = 80;

export function statusDurationMs({ text, media }: Pick<ChatStatus, "text" | "media">): number {
  if (media?.kind === "video") {
    const seconds = media.durationSec ?? CLIP_SECONDS.unknown;
    return 1000 * Math.min(CLIP_SECONDS.max, Math.max(CLIP_SECONDS.min, seconds));
  }
  const more = Math.max(0, (text?.length ?? 0) - SHORT_TEXT);
  return Math.min(READING_MS.max, READING_MS.min + READING_MS.perCharacter * more);
}

/** A clip goes on when it has ended, everything else after its time. */
export function runsOnTimer({ media }: Pick<ChatStatus, "media">): boolean {
  return media?.kind !== "video";
}

/** Null where there is nothing further. */
export function stepStatus(
  authors: readonly StatusAuthor[],
  position: StatusPosition,
  direction: 1 | -1,
): StatusPosition | null {
  const current = authors[position.author];
  if (!current) return null;
  const status = position.status + direction;
  if (current.statuses[status]) return { author: position.author, status };
  const author = position.author + direction;
  const count = authors[author]?.statuses.length ?? 0;
  if (count === 0) return null;
  return { author, status: direction === 1 ? 0 : count - 1 };
}

export function firstUnseen({ statuses }: Pick<StatusAuthor, "statuses">): number {
  return Math.max(
    0,
    statuses.findIndex(({ viewed }) => !viewed),
  );
}

/** Null for whoever has nothing to show. */
export function authorWithStatuses(author: StatusAuthor | null): StatusAuthor | null {
  return author && author.statuses.length > 0 ? author : null;
}

/** `allUnseen`: the member's own ring, which is always in colour. */
export function ringOf(author: StatusAuthor | null, allUnseen = false): StatusRingCounts | null {
  const total = authorWithStatuses(author)?.statuses.length;
  if (!author || !total) return null;
  return { total, unseen: allUnseen ? total : Math.max(0, author.unseen) };
}

/** How full the bar of each status is, from 0 to 1. */
export function progressFills(count: number, current: number, fraction: number): number[] {
  const reached = Number.isFinite(fraction) ? Math.min(1, Math.max(0, fraction)) : 0;
  return Array.from({ length: Math.max(0, count) }, (_, index) => {
    if (index === current) return reached;
    return index < current ? 1 : 0;
  });
}

export function shouldMarkViewed(
  { id, viewed }: Pick<ChatStatus, "id" | "viewed">,
  own: boolean,
  reported: ReadonlySet<string>,
): boolean {
  return !own && !viewed && !reported.has(id);
}

/** Whether a moving touch has become a pull down, in points from where it began. */
export function capturesDismissPan(dx: number, dy: number): boolean {
  return dy > 12 && dy > 1.5 * Math.abs(dx);
}

/** Whether a pull down that ends so closes the viewer. The speed is in points a millisecond. */
export function isDismissSwipe(dy: number, vy: number): boolean {
  return dy > 120 || (dy > 40 && vy > 0.8);
}

/** Changes only when there is someone else to ask about, not when the conversations change their order. */
export function directCompanionKey(conversations: readonly ChatConversation[]): string {
  const ids = conversations.flatMap(({ kind, companion }) =>
    kind === "direct" && companion?.id ? [companion.id] : [],
  );
  return [...new Set(ids)].sort().join(",");
}

/** What a screen reader says of the avatar that opens someone's statuses. */
export function statusA11yLabel(name: string, unseen: number): string {
  return `Статусы: ${name}${unseen > 0 ? `, новых ${unseen}` : ""}`;
}
