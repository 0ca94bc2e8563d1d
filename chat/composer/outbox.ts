import type { ChatApi } from "../chat-api";
import type { ChatAttachmentInput, ChatMessage } from "../records";
import type { PendingUploads } from "./attachment-rules";
import { createRoomAttachments, type RoomAttachments } from "./attachments";
import { createAttempts, type Attempts } from "./attempts";
import { createComposerStore, type ComposerStore } from "./composer-store";

import type { ReadableStore } from "@/shell/store";

type StagedAttachments = Pick<RoomAttachments, "take" | "giveBack" | "removeAt" | "dispose"> &
  ReadableStore<{
    ready: readonly ChatAttachmentInput[];
    waiting: readonly ChatAttachmentInput[];
    uploads: PendingUploads;
  }>;

/** A message that has left the composer, and the copy that stands for it in the room. */
export type Delivery = { copy: ChatMessage; sent: Promise<ChatMessage> };

/** What the member writes in one conversation. It outlives the room's screen: what wasn't sent waits for a return. */
export type Outbox = {
  store: ComposerStore;
  attachments: StagedAttachments;
  attempts: Attempts;
  underWay: Set<Delivery>;
};

export function createOutbox<Tray extends StagedAttachments>(attachments: Tray) {
  const underWay = new Set<Delivery>();
  return { store: createComposerStore(), attachments, attempts: createAttempts(), underWay } satisfies Outbox;
}

type RoomOutbox = Outbox & { attachments: RoomAttachments };
let kept = { signIn: undefined as unknown, outboxes: new Map<string, RoomOutbox>() };

/** The next member's are others. */
export function outboxOf(conversationId: string, api: ChatApi, signIn: unknown): RoomOutbox {
  if (kept.signIn !== signIn) kept = { signIn, outboxes: new Map() };
  const existing = kept.outboxes.get(conversationId);
  if (existing) return existing;
  const outbox = createOutbox(createRoomAttachments({ api, conversationId }));
  kept.outboxes.set(conversationId, outbox);
  return outbox;
}
