import { isUploading, type PendingUploads } from "../attachment-rules";
import type { ChatApi } from "../chat-api";
import { canSubmitComposer } from "../composer-model";
import type { ChatAttachmentInput, UserRef } from "../records";
import type { OutgoingMessage } from "./attempts";
import { ROOM_ERROR_SOURCE, type ChatRoom } from "./chat-room";
import { nextMessage, withNextMessage } from "./composer-state";
import type { ComposerStore } from "./composer-store";
import { createDelivery } from "./delivery";

import { FormerMemberError } from "@/shell/api/api-client";
import { screenErrorText } from "@/shell/api/error-text";
import type { ReadableStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";

type StagedAttachments = ReadableStore<{ ready: readonly ChatAttachmentInput[]; uploads: PendingUploads }> & {
  /** Empties the tray. */
  take: () => readonly ChatAttachmentInput[];
  /** Puts them before those added since. */
  giveBack: (sent: readonly ChatAttachmentInput[]) => void;
  removeAt: (index: number) => void;
};

export type SendingServices = {
  room: ChatRoom;
  api: ChatApi;
  attachments: StagedAttachments;
  viewer: ReadableStore<UserRef | null>;
  /** Asks for the member's own record again, without which nothing can be sent. */
  reloadViewer: () => Promise<unknown>;
  /** Changes with every sign-in. */
  signInMark: () => unknown;
};

const TEXT_NOTICE = "Сообщение не отправлено";
const VOICE_NOTICE = "Голосовое не отправилось";

/** Takes messages out of the composer, and puts back what didn't get through. */
export function createSending(store: ComposerStore, services: SendingServices) {
  const { room, api, attachments, viewer, reloadViewer, signInMark } = services;
  const deliver = createDelivery({ room, api, signInMark, onArrivedLate: takeAway });
  /** What came back into the field and was not sent again. */
  let returned = "";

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
    const next = nextMessage(store.get());
    const hasRoom = store.isOpen() && next.text.trim() === "";
    store.update((state) =>
      withNextMessage(state, { text: hasRoom ? body : next.text, replyTo: next.replyTo ?? replyTo }),
    );
    if (hasRoom) returned = body;
    else if (body) store.tellUnsent(TEXT_NOTICE, body);
    attachments.giveBack(sent);
    const text = screenErrorText(ROOM_ERROR_SOURCE, error, TEXT_NOTICE);
    if (store.isOpen() || !body) store.showError(text);
  }

  /** It stands in the room by now: sent once more, it would stand there twice. */
  function takeAway({ body, replyTo, attachments: sent }: OutgoingMessage): void {
    const next = nextMessage(store.get());
    const isBack = next.text === body;
    // The same may have been written more than once, and one of them has turned up.
    const arrived = isBack ? undefined : store.get().unsent.find(({ text }) => text === body);
    const isJoined = body !== "" && !arrived && next.text.startsWith(`${body}\n`);
    store.update((state) => ({
      ...(isBack || isJoined
        ? withNextMessage(state, {
            text: next.text.slice(body.length + 1),
            replyTo: next.replyTo === replyTo ? null : next.replyTo,
          })
        : state),
      unsent: state.unsent.filter((text) => text !== arrived),
      error: null,
    }));
    for (const input of sent) {
      const index = attachments.get().ready.indexOf(input);
      if (index !== -1) attachments.removeAt(index);
    }
  }

  return {
    /** The room was left, maybe before the member saw what had come back. */
    tellLeftBehind(): void {
      const state = store.get();
      if (returned && nextMessage(state).text === returned) store.tellUnsent(TEXT_NOTICE, returned);
      for (const { notice, text } of state.unsent) store.tellUnsent(notice, text);
    },
    send(): void {
      const { draft, replyTo } = store.get();
      const { ready, uploads } = attachments.get();
      const content = { draft, attachmentsCount: ready.length, uploading: isUploading(uploads) };
      if (!canSubmitComposer({ editing: false, ...content })) return;
      const author = authorOr(TEXT_NOTICE);
      if (!author) return;
      const message = { author, body: draft.trim(), replyTo, attachments: attachments.take() };
      confirmTap();
      returned = "";
      // Copied and sent again, it is unsent no more.
      const again = replyTo
        ? undefined
        : store.get().unsent.find(({ text, edited }) => !edited && text === message.body);
      const unsent = store.get().unsent.filter((text) => text !== again);
      store.update((state) => ({ ...state, draft: "", replyTo: null, error: null, unsent }));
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
