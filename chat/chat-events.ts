/*
 * Checks raw events of the chat stream against one schema and gives typed chat events or null. The
 * record schemas are shared with the rest of the chat, so a message is read alike from here and
 * from a request.
 */
import * as v from "valibot";

import { conversationSchema, messageSchema, reactionsSchema, userRefSchema } from "./records";

import { id, read, text } from "@/shell/api/schema";
import type { ChatStreamEvent } from "@/shell/stream/chat-stream-context";

/**
 * The variant picks its branch by `type`, so an event is held to the fields of its own kind only.
 */
const chatEventSchema = v.variant("type", [
  v.object({ type: v.literal("conversation.upserted"), conversation: conversationSchema }),
  v.object({ type: v.literal("conversation.removed"), conversationId: id }),
  v.object({
    type: v.picklist(["message.created", "message.updated"]),
    conversationId: id,
    message: messageSchema,
  }),
  v.object({ type: v.literal("message.deleted"), conversationId: id, messageId: id }),
  v.object({
    type: v.literal("reaction.set"),
    conversationId: id,
    messageId: id,
    reactions: reactionsSchema,
  }),
  /** How far a member has read. */
  v.object({ type: v.literal("read"), conversationId: id, userId: id, lastReadAt: text }),
  v.object({ type: v.literal("typing"), conversationId: id, user: userRefSchema }),
]);

/**
 * Taken from the schema's output, so the type follows each change made there, filled-in values
 * included.
 */
export type ChatEvent = v.InferOutput<typeof chatEventSchema>;

/** Null for events of calls, unknown ones and those without the fields that their type needs. */
export function readChatEvent(event: ChatStreamEvent): ChatEvent | null {
  return read(chatEventSchema, event);
}
