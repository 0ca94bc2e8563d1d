import type { ChatApi } from "../chat-api";
import type { ChatMessage, ChatReaction } from "../records";
import { ROOM_ERROR_SOURCE, type ChatRoom } from "./chat-room";
import { shownAfterAll } from "./look-again";
import { applyOptimisticReaction } from "./message-actions";
import { messageExcerpt } from "./message-texts";
import { withReactions } from "./room-messages";
import { inMessages, withEvent } from "./room-state";

import { showAlert } from "@/shell/alert";
import { FormerMemberError } from "@/shell/api/api-client";
import { screenErrorText } from "@/shell/api/error-text";

export type MessageCommands = {
  /** Shows the member's choice at once. */
  react: (message: ChatMessage, emoji: string) => Promise<void>;
  /** Asks first. The message stays as it is until the server has deleted it. */
  remove: (message: ChatMessage) => void;
};

export function createMessageCommands(
  room: ChatRoom,
  api: ChatApi,
  signInMark: () => unknown,
): MessageCommands {
  const { conversationId } = room;
  const current = (message: ChatMessage) =>
    room.messages.get().find(({ id }) => id === message.id) ?? message;

  async function tellFailure(error: unknown, isDone: () => boolean, message: string): Promise<void> {
    const signIn = signInMark();
    if (error instanceof FormerMemberError || (await shownAfterAll(room, error, isDone))) return;
    if (signInMark() !== signIn) return;
    showAlert({ title: "Не получилось", message });
  }

  async function remove(message: ChatMessage): Promise<void> {
    try {
      await room.act({
        request: () => api.remove(message.id),
        answer: () => withEvent({ type: "message.deleted", conversationId, messageId: message.id }),
      });
    } catch (error) {
      const text = screenErrorText(ROOM_ERROR_SOURCE, error, "Сообщение не удалено, попробуйте ещё раз");
      await tellFailure(error, () => Boolean(current(message).deletedAt), text);
    }
  }

  return {
    async react(message, emoji) {
      const messageId = message.id;
      const isChosen = (reactions: readonly ChatReaction[]) =>
        reactions.some((reaction) => reaction.mine && reaction.emoji === emoji);
      const wanted = !isChosen(current(message).reactions);
      try {
        await room.act({
          preview: inMessages((messages) =>
            withReactions(messages, messageId, (reactions) =>
              isChosen(reactions) === wanted ? reactions : applyOptimisticReaction(reactions, emoji),
            ),
          ),
          request: () => api.setReaction(messageId, emoji),
          answer: ({ reactions }) =>
            withEvent({ type: "reaction.set", conversationId, messageId, reactions }),
        });
      } catch (error) {
        // One that was set after all would be taken back by a second try.
        const isDone = () => isChosen(current(message).reactions) === wanted;
        await tellFailure(error, isDone, "Реакция не поставилась, попробуйте ещё раз");
      }
    },
    remove(message) {
      showAlert({
        title: "Удалить сообщение?",
        message: messageExcerpt(message),
        isAskedFor: true,
        buttons: [
          { text: "Отмена", style: "cancel" },
          { text: "Удалить", style: "destructive", onPress: () => void remove(message) },
        ],
      });
    },
  };
}
