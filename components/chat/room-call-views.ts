import type { ComponentType } from "react";

import type { ChatAttachment, ChatConversation } from "@/chat/records";

type RoomCallViews = {
  /** At the right end of the header, in this order. The conversation is null until the room has loaded. */
  headerEntries: readonly ComponentType<{ conversation: ChatConversation | null }>[];
  /** Above the messages. */
  Strip?: ComponentType<{ conversationId: string }>;
  /** In the message that tells of a group call, in place of its text. */
  GroupCallCard?: ComponentType<{ attachment: ChatAttachment; conversationId: string }>;
};

/** What calls add to a room. A part that is still to come takes no room. */
export const ROOM_CALL_VIEWS: RoomCallViews = { headerEntries: [] };
