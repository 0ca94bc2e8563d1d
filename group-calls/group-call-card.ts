import type { ChatAttachment } from "@/chat/records";
import { CHAT_GROUP_CALL_MESSAGE_SOURCE } from "@/contracts/catalogue";

/** A group call tells of itself in the conversation by a message with such an attachment. */
export function isGroupCallCard({ kind, sourceService, sourceId }: ChatAttachment): boolean {
  return kind === "call" && sourceService === CHAT_GROUP_CALL_MESSAGE_SOURCE && Boolean(sourceId);
}
