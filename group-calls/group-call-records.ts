import * as v from "valibot";

import { relayedSignalSchema } from "@/calls/call-records";
import { count, flag, id, orNull, read, rows, text, time } from "@/shell/api/schema";
import type { ChatStreamEvent } from "@/shell/stream/chat-stream-context";

const participantSchema = v.object({
  user: v.object({ id, name: text, avatarUrl: orNull(v.string()) }),
  /** Orders the members of a call: of two, the later one makes the offer. */
  joinedAt: time,
  muted: flag,
  /** Holds a place for a picture: that of the camera or of a shared screen. */
  video: flag,
  screen: flag,
  host: flag,
});

export const groupCallSchema = v.object({
  id,
  conversationId: id,
  /** "live" while the call runs; anything else means that it is over. */
  status: v.string(),
  participants: rows(participantSchema),
  maxParticipants: count,
  maxVideoParticipants: count,
});

export const groupSignalSchema = v.object({ ...relayedSignalSchema.entries, fromUserId: id });

/** Everyone who is in the call now, the member included. */
export type GroupCall = v.InferOutput<typeof groupCallSchema>;
export type GroupCallParticipant = v.InferOutput<typeof participantSchema>;
export type GroupSignal = v.InferOutput<typeof groupSignalSchema>;

const signalEventSchema = v.object({
  type: v.literal("group-call.signal"),
  callId: id,
  ...groupSignalSchema.entries,
});
/** Types to come tell of a change, too. */
const changeEventSchema = v.object({ type: v.string(), call: groupCallSchema });

export type GroupCallSignalEvent = v.InferOutput<typeof signalEventSchema>;
export type GroupCallChangeEvent = v.InferOutput<typeof changeEventSchema>;
export type GroupCallEvent = GroupCallSignalEvent | GroupCallChangeEvent;

/** Null for events of other areas and those without the fields that their type needs. */
export function readGroupCallEvent(event: ChatStreamEvent): GroupCallEvent | null {
  if (!event.type.startsWith("group-call.")) return null;
  return event.type === "group-call.signal" ? read(signalEventSchema, event) : read(changeEventSchema, event);
}
