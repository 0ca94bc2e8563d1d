import type { ChatApi } from "../chat-api";
import type { ChatMessage } from "../records";
import { ROOM_ERROR_SOURCE, type ChatRoom } from "../room/chat-room";
import { shownAfterAll } from "../room/look-again";
import { withEvent } from "../room/room-state";
import { buildEditRequest } from "./composer-rules";
import { EDIT_NOTICE, withoutEdit, withoutUnsent, type MessageEdit } from "./composer-state";
import type { ComposerStore } from "./composer-store";

import { FormerMemberError } from "@/shell/api/api-client";
import { screenErrorText } from "@/shell/api/error-text";
import { confirmTap } from "@/shell/ui/haptics";

type Services = { store: ComposerStore; room: ChatRoom; api: ChatApi; signInMark: () => unknown };

/** Saves the text in the field as that of the edited message. The member may leave the edit or type on meanwhile. */
export async function saveEdit(edit: MessageEdit, { store, room, api, signInMark }: Services) {
  const signIn = signInMark();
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
    // They may have signed out while it was looked for.
    if (error instanceof FormerMemberError || signInMark() !== signIn) return;
    const text = screenErrorText(ROOM_ERROR_SOURCE, error, "Не сохранилось, попробуйте ещё раз");
    if (isUnderWay()) {
      const editing = { ...edit, hasFailed: true };
      return store.update((state) => ({ ...state, editing, error: text, saving: false }));
    }
    store.addUnsent({ notice: EDIT_NOTICE, text: request.body, edited: edit.message });
    if (!store.isOpen()) store.leave();
  }
}

/** An edit whose answer was lost may show in the room later: then it was saved after all. */
export function forgetSavedEdits(store: ComposerStore, { messages }: ChatRoom): void {
  messages.subscribe(() => {
    for (const { id, edited, text } of store.get().unsent) {
      if (!edited) continue;
      const isSaved = messages.get().some((held) => held.id === edited.id && held.body === text);
      if (isSaved) store.update((state) => withoutUnsent(state, id));
    }
  });
}

/** A lost answer is no failure where the room shows the new text. */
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
    const message = await shownAfterAll(room, error, () =>
      room.messages.get().find((held) => held.id === id && held.body === request.body),
    );
    if (message) return message;
    throw error;
  }
}
