import type { ChatApi } from "../chat-api";

import { currentAppPhase, onAppPhaseChange } from "@/platform/app-state";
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
export function createReadMarks(api: Pick<ChatApi, "markRead">, conversationId: string): ReadMarks {
  let isDue = false;
  let focused = false;
  const isSeen = () => focused && currentAppPhase() !== "background";

  function mark(): void {
    if (!isDue || !isSeen()) return;
    isDue = false;
    api.markRead(conversationId).catch(() => {
      isDue = true;
    });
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
        // One that got lost would leave the conversation unread in the list.
        mark();
        focused = false;
        seenChanged();
      };
    },
  };
}
