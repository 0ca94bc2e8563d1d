import { enterEditMode, exitEditMode, restoreReplyAfterEdit, type EditDrafts } from "../composer-model";
import type { ChatMessage } from "../records";
import { newLocalId } from "../room-messages";

import { CHAT_MESSAGE_MAX_LENGTH } from "@/contracts/catalogue";

/** One stretch of editing. The same message edited again is another one. */
export type MessageEdit = { message: ChatMessage };

/** A text that did not reach the server and has no place in the field any more. */
export type UnsentText = {
  id: string;
  notice: string;
  text: string;
  /** The message that it was to change. */
  edited?: ChatMessage;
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

export const EMPTY_COMPOSER: ComposerState = {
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

/** The next message. An edit under way holds the field; the message waits behind it. */
type NextMessage = { text: string; replyTo: ChatMessage | null };

export function nextMessage({ editing, draft, draftBeforeEdit, ...state }: ComposerState): NextMessage {
  return editing
    ? { text: draftBeforeEdit ?? "", replyTo: state.replyBeforeEdit }
    : { text: draft, replyTo: state.replyTo };
}

export function withNextMessage(state: ComposerState, change: Partial<NextMessage>): ComposerState {
  const { text, replyTo } = { ...nextMessage(state), ...change };
  return state.editing
    ? { ...state, draftBeforeEdit: text, replyBeforeEdit: replyTo }
    : { ...state, draft: text, replyTo };
}

/** The member goes on in the text field. */
export function withFocus(state: ComposerState): ComposerState {
  return { ...state, focusRequests: state.focusRequests + 1 };
}

export function withEdit(state: ComposerState, message: ChatMessage): ComposerState {
  const { draft, draftBeforeEdit, editing, replyTo, replyBeforeEdit } = state;
  return {
    ...state,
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
  };
}

export function withoutEdit(state: ComposerState): ComposerState {
  return {
    ...state,
    ...exitEditMode(state.draftBeforeEdit),
    ...restoreReplyAfterEdit(state.replyBeforeEdit),
    editing: null,
    saving: false,
  };
}

export function withUnsent(state: ComposerState, unsent: Omit<UnsentText, "id">): ComposerState {
  return { ...state, unsent: [...state.unsent, { id: newLocalId(), ...unsent }] };
}

export function withoutUnsent(state: ComposerState, id: string): ComposerState {
  return { ...state, unsent: state.unsent.filter((text) => text.id !== id) };
}

/** Before what is typed; the two change places when they are too long for one message. */
export function withUnsentRestored(state: ComposerState, id: string): ComposerState {
  const unsent = state.unsent.find((text) => text.id === id);
  if (!unsent || state.editing) return state;
  if (unsent.edited) return { ...withEdit(withoutUnsent(state, id), unsent.edited), draft: unsent.text };
  const { draft } = state;
  const joined = draft.trim() === "" ? unsent.text : `${unsent.text}\n${draft}`;
  if (joined.length <= CHAT_MESSAGE_MAX_LENGTH) return { ...withoutUnsent(state, id), draft: joined };
  const swapped = state.unsent.map((text) => (text === unsent ? { ...unsent, text: draft } : text));
  return { ...state, draft: unsent.text, unsent: swapped };
}
