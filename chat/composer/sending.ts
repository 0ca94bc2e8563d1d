import type { ChatApi } from "../chat-api";
import type { ChatAttachmentInput, UserRef } from "../records";
import { ROOM_ERROR_SOURCE, type ChatRoom } from "../room/chat-room";
import { isUploading } from "./attachment-rules";
import type { OutgoingMessage } from "./attempts";
import { canSubmitComposer } from "./composer-rules";
import {
  nextMessage,
  TEXT_NOTICE,
  withNextMessage,
  withoutArrived,
  withoutUnsent,
  withUnsent,
} from "./composer-state";
import { createDelivery } from "./delivery";
import type { Outbox } from "./outbox";

import { FormerMemberError } from "@/shell/api/api-client";
import { screenErrorText } from "@/shell/api/error-text";
import type { ReadableStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";

export type SendingServices = Outbox & {
  room: ChatRoom;
  api: ChatApi;
  viewer: ReadableStore<UserRef | null>;
  /** Asks for the member's own record again, without which nothing can be sent. */
  reloadViewer: () => Promise<unknown>;
  /** Changes with every sign-in. */
  signInMark: () => unknown;
};

const VOICE_NOTICE = "Голосовое не отправилось";

/** Takes messages out of the composer, and puts back what didn't get through. */
export function createSending(services: SendingServices) {
  const { store, attachments, viewer, reloadViewer } = services;
  const deliver = createDelivery({ ...services, onArrivedLate: takeAway });

  function authorOr(notice: string): UserRef | null {
    const author = viewer.get();
    if (author) return author;
    store.showError(notice);
    reloadViewer().catch(() => undefined);
    return null;
  }

  /** What was typed or chosen since stays. */
  function giveBack({ body, replyTo, attachments: sent }: OutgoingMessage, error: unknown): void {
    if (error instanceof FormerMemberError) return;
    store.update((state) => {
      const next = nextMessage(state);
      const hasRoom = next.text.trim() === "";
      const kept = hasRoom || !body ? state : withUnsent(state, { notice: TEXT_NOTICE, text: body });
      const back = { text: hasRoom ? body : next.text, replyTo: next.replyTo ?? replyTo };
      const hasFailed = state.hasFailed || hasRoom || sent.length > 0;
      return { ...withNextMessage(kept, back), hasFailed };
    });
    attachments.giveBack(sent);
    if (store.isOpen() || !body) store.showError(screenErrorText(ROOM_ERROR_SOURCE, error, TEXT_NOTICE));
    if (!store.isOpen()) store.leave();
  }

  function takeAway(message: OutgoingMessage): void {
    const { hasFailed } = store.get();
    for (const input of message.attachments) {
      const { ready, waiting } = attachments.get();
      const index = [...ready, ...waiting].indexOf(input);
      if (index !== -1) attachments.removeAt(index);
    }
    // The files of another message that came back.
    const othersWait = hasFailed && attachments.get().ready.length > 0;
    store.update((state) => {
      const next = withoutArrived(state, message);
      return { ...next, hasFailed: next.hasFailed || othersWait, error: null };
    });
  }

  return {
    send(): void {
      const { draft, replyTo } = store.get();
      const { ready, uploads } = attachments.get();
      const content = { draft, attachmentsCount: ready.length, uploading: isUploading(uploads) };
      if (!canSubmitComposer({ editing: false, ...content })) return;
      const author = authorOr(TEXT_NOTICE);
      if (!author) return store.update((state) => ({ ...state, hasFailed: true }));
      const message = { author, body: draft.trim(), replyTo, attachments: attachments.take() };
      confirmTap();
      // More had come back than this message carries.
      const hasFailed = attachments.get().ready.length > 0;
      store.update((state) => {
        // Copied from there and sent again, it is unsent no more.
        const isOther = replyTo !== null || state.hasFailed;
        const again = isOther
          ? undefined
          : state.unsent.find(({ text, edited }) => !edited && text === message.body);
        const rest = again ? withoutUnsent(state, again.id) : state;
        return { ...rest, draft: "", replyTo: null, hasFailed, error: null };
      });
      deliver(message).catch((error: unknown) => giveBack(message, error));
    },
    /** Draft and reply stay as they are. */
    sendVoice(voice: ChatAttachmentInput): void {
      const author = authorOr(VOICE_NOTICE);
      if (!author) return;
      confirmTap();
      store.update((state) => ({ ...state, error: null }));
      deliver({ author, body: "", replyTo: null, attachments: [voice] }).catch((error: unknown) => {
        if (error instanceof FormerMemberError) return;
        store.showError(screenErrorText(ROOM_ERROR_SOURCE, error, VOICE_NOTICE));
      });
    },
  };
}
