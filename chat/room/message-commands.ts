import type { ChatApi } from "../chat-api";
import { applyOptimisticReaction, rollbackReaction } from "../message-actions";
import type { ChatMessage, ChatReaction } from "../records";
import { withReactions } from "../room-messages";
import { ROOM_ERROR_SOURCE, type ChatRoom } from "./chat-room";

import { showAlert } from "@/platform/alert";
import { FormerMemberError } from "@/shell/api/api-client";
import { screenErrorText } from "@/shell/api/error-text";

export type MessageCommands = {
  /** Shows the member's choice at once. */
  react: (message: ChatMessage, emoji: string) => Promise<void>;
  /** Asks first. The message stays as it is until the server has deleted it. */
  remove: (message: ChatMessage) => void;
};

export function createMessageCommands(room: ChatRoom, api: ChatApi): MessageCommands {
  const { conversationId } = room;
  const reactionsNow = (messageId: string) =>
    room.messages.get().find(({ id }) => id === messageId)?.reactions;
  /** For reactions that only this phone knows: those that the server told last. */
  const toldByServer = new WeakMap<readonly ChatReaction[], readonly ChatReaction[]>();

  async function remove({ id: messageId }: ChatMessage): Promise<void> {
    try {
      await api.remove(messageId);
      room.apply({ type: "message.deleted", conversationId, messageId });
    } catch (error) {
      if (error instanceof FormerMemberError) return;
      showAlert({
        title: "Не получилось",
        message: screenErrorText(ROOM_ERROR_SOURCE, error, "Сообщение не удалено, попробуйте ещё раз"),
      });
    }
  }

  return {
    async react(message, emoji) {
      const messageId = message.id;
      const before = reactionsNow(messageId) ?? message.reactions;
      const chosen = applyOptimisticReaction(before, emoji);
      toldByServer.set(chosen, toldByServer.get(before) ?? before);
      room.change((list) => withReactions(list, messageId, () => chosen));
      try {
        const { reactions } = await api.setReaction(messageId, emoji);
        room.apply({ type: "reaction.set", conversationId, messageId, reactions });
      } catch (error) {
        if (error instanceof FormerMemberError) return;
        // A later choice, or the server's word meanwhile, stands.
        if (reactionsNow(messageId) === chosen) {
          room.change((list) => rollbackReaction(list, messageId, toldByServer.get(chosen) ?? before));
        }
        showAlert({ title: "Не получилось", message: "Реакция не поставилась, попробуйте ещё раз" });
      }
    },
    remove(message) {
      showAlert({
        title: "Удалить сообщение?",
        buttons: [
          { text: "Отмена", style: "cancel" },
          { text: "Удалить", style: "destructive", onPress: () => void remove(message) },
        ],
      });
    },
  };
}
