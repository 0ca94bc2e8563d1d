import type { ChatAttachmentInput, ChatMessage } from "../records";
import { createTypingPing } from "../room/typing";
import {
  nextMessage,
  withEdit,
  withFocus,
  withNextMessage,
  withoutEdit,
  withoutUnsent,
  withUnsentRestored,
  type ComposerState,
} from "./composer-state";
import { forgetSavedEdits, saveEdit } from "./editing";
import { createSending, type SendingServices } from "./sending";

import { createStore, type ReadableStore } from "@/shell/store";

export type Composer = ReadableStore<ComposerState> & {
  /** A voice message is being recorded. */
  recording: ReadableStore<boolean>;
  /** Failures are shown in the room until the result is called. After that a dialog tells them, and they wait there. */
  open: () => () => void;
  /** Whether the member is writing or recording something. */
  isInUse: () => boolean;
  type: (text: string) => void;
  /** Sends the message, or saves the edit. */
  submit: () => void;
  sendVoice: (voice: ChatAttachmentInput) => void;
  setRecording: (recording: boolean) => void;
  showError: (message: string) => void;
  /** Puts an unsent text back into the field, unless an edit holds that. */
  restoreUnsent: (id: string) => void;
  forgetUnsent: (id: string) => void;
  replyTo: (message: ChatMessage) => void;
  cancelReply: () => void;
  edit: (message: ChatMessage) => void;
  cancelEdit: () => void;
};

/** What the member writes in one room. */
export function createComposer(services: SendingServices): Composer {
  const { room, api, store, attachments, signInMark } = services;
  const { update } = store;
  const recording = createStore(false);
  const sending = createSending(services);
  forgetSavedEdits(store, room);
  const isEmpty = () => nextMessage(store.get()).text.trim() === "" && attachments.get().ready.length === 0;
  const pingTyping = createTypingPing(() => api.typing(room.conversationId));

  return {
    get: store.get,
    subscribe: store.subscribe,
    recording,
    open() {
      const signIn = signInMark();
      const close = store.open(() => room.conversation.get()?.title);
      return () => {
        if (!close()) return;
        const { ready, waiting } = attachments.get();
        // Whoever has emptied out what came back doesn't want it any more.
        if (isEmpty()) update((state) => ({ ...state, hasFailed: false }));
        attachments.dispose();
        if (signInMark() !== signIn) return;
        if (store.get().hasFailed) attachments.giveBack([...ready, ...waiting]);
        store.leave();
      };
    },
    isInUse: () =>
      store.get().editing !== null || recording.get() || attachments.get().uploads.length > 0 || !isEmpty(),
    type(text) {
      if (text === store.get().draft) return;
      update((state) => ({ ...state, draft: text }));
      pingTyping(text);
    },
    submit() {
      const { editing } = store.get();
      if (editing) void saveEdit(editing, services);
      else sending.send();
    },
    sendVoice: sending.sendVoice,
    setRecording: recording.set,
    showError: store.showError,
    restoreUnsent: (id) => update((state) => withFocus(withUnsentRestored(state, id))),
    forgetUnsent: (id) => update((state) => withoutUnsent(state, id)),
    replyTo: (message) => update((state) => withFocus(withNextMessage(state, { replyTo: message }))),
    cancelReply: () => update((state) => ({ ...state, replyTo: null })),
    edit: (message) => update((state) => withFocus(withEdit(state, message))),
    cancelEdit: () => update((state) => withFocus({ ...withoutEdit(state), error: null })),
  };
}
