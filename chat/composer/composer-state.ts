import type { ChatMessage } from "../records";
import { newLocalId } from "../room/room-messages";
import { enterEditMode, exitEditMode, restoreReplyAfterEdit, type EditDrafts } from "./composer-rules";

import { CHAT_MESSAGE_MAX_LENGTH } from "@/contracts/chat";

export const TEXT_NOTICE = "Сообщение не отправлено";
export const EDIT_NOTICE = "Изменение не сохранилось";

/** One stretch of editing. The same message edited again is another one. */
export type MessageEdit = {
  message: ChatMessage;
  /** The text in the field was tried, and didn't reach the server. */
  hasFailed?: boolean;
};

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
  /** The next message, or a part of it, was tried and didn't reach the server. */
  hasFailed: boolean;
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
  hasFailed: false,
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
  const { edited } = unsent;
  if (edited) {
    const editing = { message: edited, hasFailed: true };
    return { ...withEdit(withoutUnsent(state, id), edited), editing, draft: unsent.text };
  }
  const { draft } = state;
  const joined = draft.trim() === "" ? unsent.text : `${unsent.text}\n${draft}`;
  if (joined.length <= CHAT_MESSAGE_MAX_LENGTH) {
    return { ...withoutUnsent(state, id), draft: joined, hasFailed: true };
  }
  const swapped = state.unsent.map((text) => (text === unsent ? { ...unsent, text: draft } : text));
  return { ...state, draft: unsent.text, hasFailed: true, unsent: swapped };
}

/** What failed waits for the member's return; what was never sent is dropped. */
export function withRoomLeft(state: ComposerState): ComposerState {
  const { editing, draft, saving } = state;
  const next = editing ? withoutEdit(state) : state;
  // An edit that is being saved once more may yet succeed.
  const { unsent } =
    editing?.hasFailed && !saving
      ? withUnsent(next, { notice: EDIT_NOTICE, text: draft, edited: editing.message })
      : next;
  if (!next.hasFailed) return { ...EMPTY_COMPOSER, unsent };
  // Where others say so, the field needs no notice of its own.
  return { ...next, error: unsent.length > 0 ? null : TEXT_NOTICE, unsent };
}

/** The message stands in the room by now: sent once more, it would stand there twice. */
export function withoutArrived(state: ComposerState, { body, replyTo }: ArrivedMessage): ComposerState {
  const { text, replyTo: chosen } = nextMessage(state);
  const isBack = text === body;
  // The same may have been written more than once, and one of them has turned up.
  const unsent = isBack ? undefined : state.unsent.find((other) => other.text === body && !other.edited);
  if (unsent) return withoutUnsent(state, unsent.id);
  const rest = isBack ? "" : state.hasFailed ? withoutLines(text, body) : text;
  if (rest === text && !isBack) return state;
  const next = withNextMessage(state, { text: rest, replyTo: chosen === replyTo ? null : chosen });
  return { ...next, hasFailed: rest !== "" };
}

type ArrivedMessage = { body: string; replyTo: ChatMessage | null };

/** Texts that came back may have been joined in the field. */
function withoutLines(text: string, lines: string): string {
  const start = lines === "" ? -1 : `\n${text}\n`.indexOf(`\n${lines}\n`);
  if (start === -1) return text;
  const around = [text.slice(0, Math.max(0, start - 1)), text.slice(start + lines.length + 1)];
  return around.filter((part) => part !== "").join("\n");
}
