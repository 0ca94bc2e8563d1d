import * as v from "valibot";

import { id, orNull, read, rows, text } from "@/shell/api/schema";
import type { ChatStreamEvent } from "@/shell/stream/chat-stream-context";

const partySchema = v.object({ id, name: text, avatarUrl: orNull(v.string()) });

export const chatCallSchema = v.object({
  id,
  conversationId: text,
  kind: v.picklist(["audio", "video"]),
  status: v.picklist(["ringing", "accepted", "declined", "missed", "cancelled", "ended", "failed"]),
  caller: partySchema,
  callee: partySchema,
  createdAt: text,
  answeredAt: orNull(v.string()),
  endedAt: orNull(v.string()),
});

/** A call of the history: a status that this app doesn't know yet is told by its own name. */
export const pastCallSchema = v.object({ ...chatCallSchema.entries, status: text });

const sdpSignal = v.object({
  kind: v.literal("sdp"),
  sdp: v.object({ type: v.picklist(["offer", "answer"]), sdp: v.string() }),
});
const candidateSignal = v.object({
  kind: v.literal("candidate"),
  /** Null marks the end of the candidates. */
  candidate: v.nullable(
    v.object({
      candidate: v.string(),
      sdpMid: orNull(v.string()),
      sdpMLineIndex: orNull(v.number()),
    }),
  ),
});
/** Whether the sender's camera carries a picture now. */
const mediaSignal = v.object({ kind: v.literal("media"), media: v.object({ video: v.boolean() }) });

export const callSignalSchema = v.variant("kind", [sdpSignal, candidateSignal, mediaSignal]);
/** `seq` rises per call in the order in which the server took the signals; one without it has no order. */
const seq = v.fallback(v.optional(v.number()), undefined);
export const relayedSignalSchema = v.object({ seq, signal: callSignalSchema });

const iceServerSchema = v.object({
  urls: v.array(v.string()),
  username: v.fallback(v.optional(v.string()), undefined),
  credential: v.fallback(v.optional(v.string()), undefined),
});
export const iceServersReplySchema = v.object({
  iceServers: v.fallback(rows(iceServerSchema), []),
  turnConfigured: v.fallback(v.boolean(), false),
});

export type ChatCallParty = v.InferOutput<typeof partySchema>;
/** A call between the two members of a direct conversation, as the server keeps it. */
export type ChatCall = v.InferOutput<typeof chatCallSchema>;
export type PastCall = v.InferOutput<typeof pastCallSchema>;
export type ChatCallKind = ChatCall["kind"];
export type ChatCallStatus = ChatCall["status"];
export type CallSignal = v.InferOutput<typeof callSignalSchema>;
export type RelayedSignal = v.InferOutput<typeof relayedSignalSchema>;
/** `username` and `credential` are secrets. */
export type IceServer = v.InferOutput<typeof iceServerSchema>;
export type IceServersReply = v.InferOutput<typeof iceServersReplySchema>;

/** An end that this app has no word for is an end all the same. */
const endedCallSchema = v.object({
  ...chatCallSchema.entries,
  status: v.fallback(chatCallSchema.entries.status, "ended"),
});

const callEventSchema = v.variant("type", [
  v.object({ type: v.picklist(["call.ringing", "call.accepted"]), call: chatCallSchema }),
  v.object({ type: v.literal("call.ended"), call: endedCallSchema }),
  v.object({ type: v.literal("call.signal"), callId: id, seq, signal: callSignalSchema }),
]);

export type CallEvent = v.InferOutput<typeof callEventSchema>;

/** Null for events of other areas, unknown ones and those without the fields that their type needs. */
export function readCallEvent(event: ChatStreamEvent): CallEvent | null {
  return event.type.startsWith("call.") ? read(callEventSchema, event) : null;
}
