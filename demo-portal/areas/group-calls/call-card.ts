import type { ChatAttachment } from "@/chat/records";
import { CHAT_GROUP_CALL_MESSAGE_SOURCE } from "@/contracts/catalogue";

import { EMPTY_ATTACHMENT } from "../chat/uploads";

/** What a conversation shows of a group call. Only a call that is over has a duration. */
export function groupCallCard(
  callId: string,
  end: { durationSec: number; subtitle: string } | null = null,
): ChatAttachment {
  return {
    ...EMPTY_ATTACHMENT,
    id: `card-${callId}`,
    kind: "call",
    title: "Групповой звонок",
    sourceService: CHAT_GROUP_CALL_MESSAGE_SOURCE,
    sourceId: callId,
    ...end,
  };
}
