/*
 * Builds the call history that a full seed starts with. Each row of a fixed table becomes a stored
 * call in the direct conversation of its two members, with its times counted back from the moment
 * of seeding.
 */
import type { ChatCallKind, ChatCallStatus } from "@/calls/call-records";

import { DAY_MS } from "../../members";
import type { ConversationStore } from "../chat/conversation-store";
import type { StoredCall } from "./call-actions";
import { SignalBox } from "./signal-box";

const MINUTE_MS = 60 * 1000;
const HOUR_MS = 60 * MINUTE_MS;
/**
 * How long each seeded call rang, whether or not somebody answered it.
 */
const RANG_MS = 12 * 1000;

/** Newest first: who called whom, and for how long they talked. */
const CALLS: [
  callerId: string,
  calleeId: string,
  kind: ChatCallKind,
  status: ChatCallStatus,
  agoMs: number,
  talkMs?: number,
][] = [
  ["ivan", "anna", "audio", "missed", 35 * MINUTE_MS],
  ["anna", "nadezhda", "video", "ended", 2 * HOUR_MS, 12.5 * MINUTE_MS],
  ["anna", "ivan", "audio", "ended", 5 * HOUR_MS, 45_000],
  ["maria", "ivan", "audio", "ended", 7 * HOUR_MS, 4 * MINUTE_MS],
  ["alexandra", "anna", "video", "declined", DAY_MS],
  ["anna", "maria", "audio", "cancelled", 1.2 * DAY_MS],
  ["maria", "anna", "video", "ended", 2 * DAY_MS, 83 * MINUTE_MS],
  ["anna", "yosef", "audio", "missed", 3 * DAY_MS],
  ["maria", "anna", "audio", "failed", 4 * DAY_MS, 95_000],
  ["anna", "ivan", "video", "declined", 6 * DAY_MS],
  ["ivan", "anna", "audio", "cancelled", 9 * DAY_MS],
  ["anna", "maria", "video", "failed", 20 * DAY_MS, 2_000],
  ["nadezhda", "anna", "audio", "ended", 45 * DAY_MS, MINUTE_MS],
];

export function seedCalls(conversations: ConversationStore): StoredCall[] {
  const now = Date.now();
  // flatMap lets a row vanish: a pair without a direct conversation gives an empty list instead of
  // a broken call.
  return CALLS.flatMap(([callerId, calleeId, kind, status, agoMs, talkMs], index) => {
    const conversation = conversations.findDirect(callerId, calleeId);
    if (!conversation) return [];
    const createdAt = now - agoMs;
    // The talk time decides whether a call was answered. With 2_000 it is answered 12 s after its
    // start and ends at 14 s; without one answeredAt is null and the call ends at 12 s, when the
    // ringing does.
    const answeredAt = talkMs === undefined ? null : new Date(createdAt + RANG_MS).toISOString();
    // Ids fall as calls get older: of 13 rows the first is call-13 and the last call-1. A row left
    // out leaves a gap and doesn't shift the others.
    return {
      id: `call-${CALLS.length - index}`,
      conversation,
      kind,
      status,
      callerId,
      calleeId,
      createdAt: new Date(createdAt).toISOString(),
      answeredAt,
      endedAt: new Date(createdAt + RANG_MS + (talkMs ?? 0)).toISOString(),
      signals: new SignalBox(),
    };
  });
}
