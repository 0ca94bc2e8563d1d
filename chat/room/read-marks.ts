import type { ChatApi } from "../chat-api";
import type { ChatMessage } from "../records";
import type { RoomMessages } from "./room-messages";

import { currentAppPhase, onAppPhaseChange } from "@/platform/app-state";
import { isRefusal } from "@/shell/api/refusal";
import { isConversationOpen, setActiveConversation } from "@/shell/push/conversation-on-screen";

export type ReadMarks = {
  /** There is something to read. */
  due: () => void;
  /** Follows the app to the background and back until the result is called. */
  open: () => () => void;
  /** The room is in front until the result is called. */
  focus: () => () => void;
};

/** Messages count as read once they are on screen; until then the mark waits. While they are, pushes stay silent. */
export function createReadMarks(
  api: Pick<ChatApi, "markRead" | "detail">,
  conversationId: string,
  shown: () => RoomMessages,
  isOwn: (message: ChatMessage) => boolean,
): ReadMarks {
  let isDue = false;
  let focused = false;
  let sent: Promise<unknown> | undefined;
  /** One's own, maybe sent on leaving, were never unread. */
  const newestOfOthers = (messages: RoomMessages) => messages.findLast((message) => !isOwn(message))?.id;
  const isSeen = () => focused && currentAppPhase() !== "background";

  function mark(): void {
    if (!isDue || !isSeen()) return;
    isDue = false;
    sent = api.markRead(conversationId).catch((error: unknown) => {
      if (!isRefusal(error)) isDue = true;
    });
  }

  /**
   * One that got lost would leave the conversation unread in the list. But a mark covers all that the server has, and
   * the stream may have missed some of it: that stays unread.
   */
  async function markOnLeaving(): Promise<void> {
    const seen = newestOfOthers(shown());
    await sent;
    if (!isDue) return;
    const { messages } = await api.detail(conversationId);
    if (newestOfOthers(messages) === seen) await api.markRead(conversationId);
  }

  function seenChanged(): void {
    if (isSeen()) setActiveConversation(conversationId);
    else if (isConversationOpen(conversationId)) setActiveConversation(null);
    mark();
  }

  return {
    due() {
      isDue = true;
      mark();
    },
    open: () => onAppPhaseChange(seenChanged),
    focus() {
      focused = true;
      seenChanged();
      return () => {
        if (isSeen()) markOnLeaving().catch(() => undefined);
        focused = false;
        seenChanged();
      };
    },
  };
}
