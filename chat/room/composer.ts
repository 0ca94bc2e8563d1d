import { isUploading, type PendingUploads } from "../attachment-rules";
import type { ChatApi } from "../chat-api";
import {
  buildEditRequest,
  buildSendRequest,
  enterEditMode,
  exitEditMode,
  restoreReplyAfterEdit,
  type EditDrafts,
} from "../composer-model";
import type { ChatAttachmentInput, ChatMessage, ChatSendRequest, UserRef } from "../records";
import {
  buildPendingMessage,
  dropPendingMessage,
  newLocalId,
  replyQuoteOf,
  settlePendingMessage,
} from "../room-messages";
import { ROOM_ERROR_SOURCE, type ChatRoom } from "./chat-room";

import { showAlert } from "@/platform/alert";
import { copyText } from "@/platform/clipboard";
import { FormerMemberError } from "@/shell/api/api-client";
import { screenErrorText } from "@/shell/api/error-text";
import { DOUBLE_PRESS_MS } from "@/shell/double-press";
import { createStore, type ReadableStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";

const TYPING_PING_GAP_MS = 3000;

/** One stretch of editing. The same message edited again is another one. */
export type MessageEdit = { message: ChatMessage };

/** A text that did not reach the server and has no place in the field any more. */
export type UnsentText = { id: string; notice: string; text: string };

type StagedAttachments = ReadableStore<{ ready: readonly ChatAttachmentInput[]; uploads: PendingUploads }> & {
  /** Empties the tray. */
  take: () => readonly ChatAttachmentInput[];
  /** Puts them before those added since. */
  giveBack: (sent: readonly ChatAttachmentInput[]) => void;
};

export type ComposerState = EditDrafts & {
  replyTo: ChatMessage | null;
  /** The message to reply to once the edit is over. */
  replyBeforeEdit: ChatMessage | null;
  editing: MessageEdit | null;
  saving: boolean;
  error: string | null;
  unsent: readonly UnsentText[];
  /** Grows whenever the text field is to take the focus. */
  focusRequests: number;
};

export type Composer = ReadableStore<ComposerState> & {
  /** A voice message is being recorded. */
  recording: ReadableStore<boolean>;
  /** Failures are shown in the room until the result is called; after that in a dialog. */
  open: () => () => void;
  type: (text: string) => void;
  /** Sends the message, or saves the edit. */
  submit: () => void;
  /** Whether a press now may be the second half of a double press on the button that submits. */
  justSubmitted: () => boolean;
  sendVoice: (voice: ChatAttachmentInput) => void;
  setRecording: (recording: boolean) => void;
  showError: (message: string) => void;
  forgetUnsent: (id: string) => void;
  replyTo: (message: ChatMessage) => void;
  cancelReply: () => void;
  edit: (message: ChatMessage) => void;
  cancelEdit: () => void;
};

const EMPTY: ComposerState = {
  draft: "",
  draftBeforeEdit: null,
  replyTo: null,
  replyBeforeEdit: null,
  editing: null,
  saving: false,
  error: null,
  unsent: [],
  focusRequests: 0,
};

/** What the member writes in one room, and its way to the server. */
export function createComposer({
  room,
  api,
  attachments,
  viewer,
  reloadViewer,
}: {
  room: ChatRoom;
  api: ChatApi;
  attachments: StagedAttachments;
  viewer: ReadableStore<UserRef | null>;
  /** Asks for the member's own record again, without which nothing can be sent. */
  reloadViewer: () => unknown;
}): Composer {
  const { conversationId } = room;
  const state = createStore(EMPTY);
  const recording = createStore(false);
  let isOpen = false;
  let pingedAt = 0;
  let submittedAt = 0;

  const change = (part: Partial<ComposerState>) => state.set({ ...state.get(), ...part });

  function showError(message: string): void {
    if (isOpen) change({ error: message });
    else showAlert({ title: "Не получилось", message });
  }

  /** No text of the member's disappears without a word, even when the room is closed by now. */
  function tellUnsent(notice: string, text: string): void {
    if (isOpen) {
      return change({ unsent: [...state.get().unsent, { id: newLocalId(), notice, text }] });
    }
    showAlert({
      title: notice,
      message: `«${text}»`,
      buttons: [
        { text: "Скопировать", onPress: () => void copyText(text).catch(() => undefined) },
        { text: "Закрыть", style: "cancel" },
      ],
    });
  }

  function pingTyping(text: string): void {
    if (text.trim() === "" || Date.now() - pingedAt <= TYPING_PING_GAP_MS) return;
    pingedAt = Date.now();
    api.typing(conversationId).catch(() => undefined);
  }

  /** Shows the message at once, and as the server has it after the answer. */
  async function deliver(pending: ChatMessage, request: ChatSendRequest): Promise<void> {
    confirmTap();
    room.change((list) => [...list, pending]);
    try {
      const sent = await api.send(conversationId, request);
      room.change((list) => settlePendingMessage(list, pending.id, sent));
    } catch (error) {
      room.change((list) => dropPendingMessage(list, pending.id));
      throw error;
    }
  }

  function missingViewer(notice: string): void {
    showError(notice);
    reloadViewer();
  }

  async function send(): Promise<void> {
    const { draft, replyTo } = state.get();
    const { ready, uploads } = attachments.get();
    const request = buildSendRequest({ body: draft, replyToId: replyTo?.id, attachments: ready });
    if (!request || isUploading(uploads)) return;
    const author = viewer.get();
    if (!author) return missingViewer("Сообщение не отправлено");
    const body = draft.trim();
    const sent = attachments.take();
    const pending = buildPendingMessage({
      seed: newLocalId(),
      conversationId,
      author,
      body,
      now: new Date(),
      attachments: sent,
      replyTo: replyTo && replyQuoteOf(replyTo),
    });
    change({ draft: "", replyTo: null, error: null });
    try {
      await deliver(pending, request);
    } catch (error) {
      if (error instanceof FormerMemberError) return;
      const text = screenErrorText(ROOM_ERROR_SOURCE, error, "Сообщение не отправлено");
      takeBack(body, replyTo);
      attachments.giveBack(sent);
      if (isOpen || !body) showError(text);
    }
  }

  /** What was typed or chosen since stays. An edit under way holds the field; what waits behind it is meant. */
  function takeBack(body: string, replyTo: ChatMessage | null): void {
    const { editing, draft, draftBeforeEdit, replyTo: chosen, replyBeforeEdit } = state.get();
    const typed = (editing ? draftBeforeEdit : draft) ?? "";
    const hasRoom = isOpen && typed.trim() === "";
    const text = hasRoom ? body : typed;
    change(
      editing
        ? { draftBeforeEdit: text, replyBeforeEdit: replyBeforeEdit ?? replyTo }
        : { draft: text, replyTo: chosen ?? replyTo },
    );
    if (!hasRoom && body) tellUnsent("Сообщение не отправлено", body);
  }

  async function deliverVoice(voice: ChatAttachmentInput): Promise<void> {
    const notice = "Голосовое не отправилось";
    const author = viewer.get();
    if (!author) return missingViewer(notice);
    const pending = buildPendingMessage({
      seed: newLocalId(),
      conversationId,
      author,
      body: "",
      now: new Date(),
      attachments: [voice],
    });
    change({ error: null });
    try {
      await deliver(pending, { attachments: [voice] });
    } catch (error) {
      if (error instanceof FormerMemberError) return;
      showError(screenErrorText(ROOM_ERROR_SOURCE, error, notice));
    }
  }

  async function save(edit: MessageEdit): Promise<void> {
    const { draft, saving } = state.get();
    const request = buildEditRequest(draft);
    if (!request || saving) return;
    confirmTap();
    change({ error: null, saving: true });
    const isUnderWay = () => state.get().editing === edit;
    try {
      const message = await api.edit(edit.message.id, request);
      room.apply({ type: "message.updated", conversationId, message });
      if (!isUnderWay()) return;
      if (state.get().draft === draft) leaveEdit();
      else change({ editing: { message }, saving: false });
    } catch (error) {
      if (error instanceof FormerMemberError) return;
      const text = screenErrorText(ROOM_ERROR_SOURCE, error, "Не сохранилось, попробуйте ещё раз");
      if (isOpen && isUnderWay()) change({ error: text, saving: false });
      else tellUnsent("Изменение не сохранилось", request.body);
    }
  }

  function leaveEdit(): void {
    const { draftBeforeEdit, replyBeforeEdit } = state.get();
    change({
      ...exitEditMode(draftBeforeEdit),
      ...restoreReplyAfterEdit(replyBeforeEdit),
      editing: null,
      saving: false,
    });
  }

  /** The member goes on in the text field. */
  const focusField = () => ({ focusRequests: state.get().focusRequests + 1 });

  return {
    get: state.get,
    subscribe: state.subscribe,
    recording,
    open() {
      isOpen = true;
      return () => {
        isOpen = false;
      };
    },
    type(text) {
      if (text === state.get().draft) return;
      change({ draft: text });
      pingTyping(text);
    },
    submit() {
      submittedAt = Date.now();
      const { editing } = state.get();
      void (editing ? save(editing) : send());
    },
    justSubmitted: () => Date.now() - submittedAt < DOUBLE_PRESS_MS,
    sendVoice: (voice) => void deliverVoice(voice),
    setRecording: recording.set,
    showError,
    forgetUnsent: (id) => change({ unsent: state.get().unsent.filter((text) => text.id !== id) }),
    replyTo(message) {
      const { editing } = state.get();
      change({ ...(editing ? { replyBeforeEdit: message } : { replyTo: message }), ...focusField() });
    },
    cancelReply: () => change({ replyTo: null }),
    edit(message) {
      const { draft, draftBeforeEdit, editing, replyTo, replyBeforeEdit } = state.get();
      change({
        ...enterEditMode({
          currentEditingId: editing?.message.id ?? null,
          nextMessage: message,
          currentDraft: draft,
          savedDraft: draftBeforeEdit,
        }),
        editing: { message },
        replyBeforeEdit: editing ? replyBeforeEdit : replyTo,
        replyTo: null,
        saving: false,
        error: null,
        ...focusField(),
      });
    },
    cancelEdit() {
      leaveEdit();
      change({ error: null, ...focusField() });
    },
  };
}
