import type { ChatMessage } from "../records";
import { EMPTY_COMPOSER, withUnsent, type ComposerState } from "./composer-state";

import { showAlert } from "@/platform/alert";
import { copyText } from "@/platform/clipboard";
import { createStore, type ReadableStore } from "@/shell/store";

export type ComposerStore = ReadableStore<ComposerState> & {
  update: (change: (state: ComposerState) => ComposerState) => void;
  /** The room is on screen until the result is called. What goes wrong later is told in a dialog. */
  open: () => () => void;
  isOpen: () => boolean;
  showError: (message: string) => void;
  /** No text of the member's disappears without a word. */
  tellUnsent: (notice: string, text: string, edited?: ChatMessage) => void;
};

export function createComposerStore(): ComposerStore {
  const state = createStore(EMPTY_COMPOSER);
  const update: ComposerStore["update"] = (change) => state.set(change(state.get()));
  let isOpen = false;
  return {
    get: state.get,
    subscribe: state.subscribe,
    update,
    open() {
      isOpen = true;
      return () => {
        isOpen = false;
      };
    },
    isOpen: () => isOpen,
    showError(message) {
      if (isOpen) update((now) => ({ ...now, error: message }));
      else showAlert({ title: "Не получилось", message });
    },
    tellUnsent(notice, text, edited) {
      if (isOpen) update((now) => withUnsent(now, { notice, text, edited }));
      else showUnsentText(notice, text);
    },
  };
}

function showUnsentText(notice: string, text: string): void {
  showAlert({
    title: notice,
    message: `«${text}»`,
    buttons: [
      { text: "Скопировать", onPress: () => void copyText(text).catch(() => undefined) },
      { text: "Закрыть", style: "cancel" },
    ],
  });
}
