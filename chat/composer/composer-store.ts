import {
  EMPTY_COMPOSER,
  TEXT_NOTICE,
  withRoomLeft,
  withUnsent,
  type ComposerState,
  type UnsentText,
} from "./composer-state";

import { copyText } from "@/platform/clipboard";
import { showAlert } from "@/shell/alert";
import { createStore, type ReadableStore } from "@/shell/store";

export type ComposerStore = ReadableStore<ComposerState> & {
  update: (change: (state: ComposerState) => ComposerState) => void;
  /** A room shows it until the result is called, which tells whether that was the last one. */
  open: (roomTitle: () => string | undefined) => () => boolean;
  isOpen: () => boolean;
  showError: (message: string) => void;
  addUnsent: (unsent: Omit<UnsentText, "id">) => void;
  /** Without a room that shows it: what failed waits for a return, and a dialog tells of it. Each text is told once. */
  leave: () => void;
};

/** What the member writes in one conversation. */
export function createComposerStore(): ComposerStore {
  const state = createStore(EMPTY_COMPOSER);
  const update: ComposerStore["update"] = (change) => state.set(change(state.get()));
  let rooms = 0;
  let title = "";
  let told: readonly string[] = [];
  const isOpen = () => rooms > 0;
  return {
    get: state.get,
    subscribe: state.subscribe,
    update,
    open(roomTitle) {
      rooms += 1;
      return () => {
        rooms -= 1;
        // It may have been left before it had loaded.
        title = roomTitle() ?? title;
        return !isOpen();
      };
    },
    isOpen,
    showError(message) {
      if (isOpen()) update((now) => ({ ...now, error: message }));
      else showAlert({ title: "Не получилось", message });
    },
    addUnsent: (unsent) => update((now) => withUnsent(now, unsent)),
    leave() {
      update(withRoomLeft);
      const { draft, hasFailed, unsent } = state.get();
      const inField = { notice: TEXT_NOTICE, text: hasFailed ? draft.trim() : "" };
      const failed = [inField, ...unsent].filter(({ text }) => text !== "");
      const news = failed.filter(({ text }) => !told.includes(text));
      told = failed.map(({ text }) => text);
      if (news.length > 0) showFailed(news, title);
    },
  };
}

function showFailed(failed: readonly Pick<UnsentText, "notice" | "text">[], roomTitle: string): void {
  const [first] = failed;
  const texts = failed.map(({ text }) => text);
  const where = `Попробовать ещё раз можно в беседе «${roomTitle}».`;
  showAlert({
    title: first && failed.length === 1 ? first.notice : "Не всё отправлено",
    message: [...texts.map((text) => `«${text}»`), where].join("\n\n"),
    buttons: [
      { text: "Скопировать", onPress: () => void copyText(texts.join("\n")).catch(() => undefined) },
      { text: "Закрыть", style: "cancel" },
    ],
  });
}
