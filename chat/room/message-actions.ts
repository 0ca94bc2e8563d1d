import type { ChatMessage, ChatReaction } from "../records";
import { isPendingMessage } from "./room-messages";

export type MessageActionFlags = { reply: boolean; copy: boolean; edit: boolean; delete: boolean };

export function messageActionFlags(message: ChatMessage, myUserId: string): MessageActionFlags {
  const deleted = Boolean(message.deletedAt);
  const own = message.author.id === myUserId;
  const hasText = message.body !== "";
  return {
    reply: !deleted && !isPendingMessage(message),
    copy: !deleted && hasText,
    edit: own && !deleted && hasText,
    delete: own && !deleted,
  };
}

export function canOpenMessageMenuWhileRecording(recording: boolean): boolean {
  return !recording;
}

/** The reactions after the member chose an emoji: the same one again withdraws it, another one replaces it. */
export function applyOptimisticReaction(reactions: readonly ChatReaction[], emoji: string): ChatReaction[] {
  const chosen = reactions.find(({ mine }) => mine);
  const others = reactions
    .map((entry) => (entry === chosen ? { ...entry, count: entry.count - 1, mine: false } : entry))
    .filter(({ count }) => count > 0);
  if (chosen?.emoji === emoji) return others;
  if (!others.some((entry) => entry.emoji === emoji)) return [...others, { emoji, count: 1, mine: true }];
  return others.map((entry) =>
    entry.emoji === emoji ? { ...entry, count: entry.count + 1, mine: true } : entry,
  );
}
