import type { ChatApi } from "../chat-api";
import { buildEditRequest } from "../composer-model";
import type { ChatMessage } from "../records";
import { ROOM_ERROR_SOURCE, type ChatRoom } from "./chat-room";
import { withoutEdit, type MessageEdit } from "./composer-state";
import type { ComposerStore } from "./composer-store";
import { withEvent } from "./room-state";

import { FormerMemberError } from "@/shell/api/api-client";
import { screenErrorText } from "@/shell/api/error-text";
import { confirmTap } from "@/shell/ui/haptics";

/** Saves the text in the field as that of the edited message. The member may leave the edit or type on meanwhile. */
export async function saveEdit(store: ComposerStore, edit: MessageEdit, room: ChatRoom, api: ChatApi) {
  const { draft, saving } = store.get();
  const request = buildEditRequest(draft);
  if (!request || saving) return;
  confirmTap();
  store.update((state) => ({ ...state, error: null, saving: true }));
  const isUnderWay = () => store.get().editing === edit;
  try {
    const message = await postEdit(edit.message, request, room, api);
    if (!isUnderWay()) return;
    const isWhole = store.get().draft === draft;
    store.update((state) =>
      isWhole ? withoutEdit(state) : { ...state, editing: { message }, saving: false },
    );
  } catch (error) {
    if (error instanceof FormerMemberError) return;
    const text = screenErrorText(ROOM_ERROR_SOURCE, error, "Не сохранилось, попробуйте ещё раз");
    if (!store.isOpen() || !isUnderWay()) {
      return store.tellUnsent("Изменение не сохранилось", request.body, edit.message);
    }
    store.update((state) => ({ ...state, error: text, saving: false }));
  }
}

/** A lost answer is no failure where the room shows the new text already. */
async function postEdit(
  { id }: ChatMessage,
  request: { body: string },
  room: ChatRoom,
  api: ChatApi,
): Promise<ChatMessage> {
  const { conversationId } = room;
  try {
    return await room.act({
      request: () => api.edit(id, request),
      answer: (message) => withEvent({ type: "message.updated", conversationId, message }),
    });
  } catch (error) {
    const held = room.messages.get().find((message) => message.id === id);
    if (held?.body === request.body) return held;
    throw error;
  }
}
