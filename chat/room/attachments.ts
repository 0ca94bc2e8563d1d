import {
  canPickAttachment,
  remainingAttachmentSlots,
  uploadDenialMessage,
  validateUpload,
  type UploadCandidate,
  type UploadDenial,
} from "../attachment-rules";
import type { ChatApi } from "../chat-api";
import { removeAttachmentAt, toAttachmentInput } from "../composer-model";
import type { ChatAttachmentInput } from "../records";
import { newLocalId } from "../room-messages";
import {
  ATTACHMENT_LIMIT_TEXT,
  pickFromCamera,
  pickFromFiles,
  pickFromGallery,
  type PickedAttachments,
} from "./pick-attachments";

import { CHAT_MAX_ATTACHMENTS } from "@/contracts/catalogue";
import { fileSize } from "@/platform/files";
import { describeError } from "@/shell/api/error-text";
import { appendFormPart, buildUploadFormPart } from "@/shell/api/upload-form-part";
import { settleWithin } from "@/shell/settle-within";
import { createStore, type ReadableStore } from "@/shell/store";

/** A file that has not been read by then never will be. */
const READING_LIMIT_MS = 30_000;

type UploadPhase = { status: "uploading" } | { status: "error"; error: string; retryable: boolean };

const UPLOAD_FAILED: UploadPhase = { status: "error", error: "Файл не загрузился", retryable: true };

/** A chosen file on its way to the server, or one that didn't get there. */
export type ComposerUpload = { id: string; candidate: UploadCandidate } & UploadPhase;

export type AttachmentsState = {
  /** What the next message carries. */
  ready: readonly ChatAttachmentInput[];
  /** More than one message may carry, after a failed one came back. They go with the message after it. */
  waiting: readonly ChatAttachmentInput[];
  uploads: readonly ComposerUpload[];
  error: string | null;
};

export type RoomAttachments = ReadableStore<AttachmentsState> & {
  pickFromGallery: () => Promise<void>;
  takePhoto: () => Promise<void>;
  pickFile: () => Promise<void>;
  /** Hands out the ready ones for a message. */
  take: () => readonly ChatAttachmentInput[];
  /** Puts those of a failed message before the ones added since. */
  giveBack: (sent: readonly ChatAttachmentInput[]) => void;
  /** Counts the ready ones, then those that wait. */
  removeAt: (index: number) => void;
  retry: (uploadId: string) => void;
  /** Takes a failed upload away. */
  dismiss: (uploadId: string) => void;
  /** The room closes: whatever is under way ends without a trace. */
  dispose: () => void;
};

const EMPTY: AttachmentsState = { ready: [], waiting: [], uploads: [], error: null };

/** The files of the message being written. Each is uploaded as soon as it is chosen. */
export function createRoomAttachments({
  api,
  conversationId,
}: {
  api: Pick<ChatApi, "upload">;
  conversationId: string;
}): RoomAttachments {
  const state = createStore(EMPTY);
  let stay = new AbortController();
  /** Every further file would keep the room waiting as long once more. */
  let isLineSilent = false;

  const change = (part: Partial<AttachmentsState>) => state.set({ ...state.get(), ...part });
  const held = () => [...state.get().ready, ...state.get().waiting];
  const usedSlots = () =>
    held().length + state.get().uploads.filter(({ status }) => status === "uploading").length;

  function hold(inputs: readonly ChatAttachmentInput[]): void {
    const waiting = inputs.slice(CHAT_MAX_ATTACHMENTS);
    change({
      ready: inputs.slice(0, CHAT_MAX_ATTACHMENTS),
      waiting,
      ...(waiting.length > 0 && { error: ATTACHMENT_LIMIT_TEXT }),
    });
  }

  /** What was told about the limit stands until the member makes room. */
  function forgetLimit(): void {
    if (state.get().error === ATTACHMENT_LIMIT_TEXT) change({ error: null });
  }

  const drop = (id: string) => change({ uploads: state.get().uploads.filter((upload) => upload.id !== id) });

  function enter(id: string, phase: UploadPhase): void {
    const uploads = state
      .get()
      .uploads.map((upload) => (upload.id === id ? { id, candidate: upload.candidate, ...phase } : upload));
    change({ uploads });
  }

  async function upload({ id, candidate }: ComposerUpload): Promise<void> {
    const { signal } = stay;
    try {
      const form = await readInTime(candidate);
      if (signal.aborted) return;
      if (typeof form === "string") {
        return enter(id, { status: "error", error: uploadDenialMessage(form), retryable: false });
      }
      const result = await api.upload(conversationId, form, signal);
      if (signal.aborted) return;
      hold([...held(), toAttachmentInput(result, candidate.name)]);
      drop(id);
    } catch (error) {
      if (signal.aborted) return;
      console.warn("[chat] загрузка вложения не удалась", describeError(error));
      isLineSilent = error instanceof Error && error.name === "TimeoutError";
      enter(id, UPLOAD_FAILED);
    }
  }

  async function add(pick: (freeSlots: number) => Promise<PickedAttachments>): Promise<void> {
    const { signal } = stay;
    const freeSlots = remainingAttachmentSlots(usedSlots());
    change({ error: freeSlots > 0 ? null : ATTACHMENT_LIMIT_TEXT });
    if (freeSlots === 0) return;
    const { candidates, error } = await pick(freeSlots);
    if (signal.aborted) return;
    // All at once, so that no message leaves between two of them.
    const chosen = candidates.map((candidate): ComposerUpload => {
      return { id: newLocalId(), candidate, status: "uploading" };
    });
    change({ uploads: [...state.get().uploads, ...chosen], ...(error && { error }) });
    isLineSilent = false;
    for (const next of chosen) {
      if (signal.aborted) return;
      if (isLineSilent) enter(next.id, UPLOAD_FAILED);
      else await upload(next);
    }
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    pickFromGallery: () => add(pickFromGallery),
    takePhoto: () => add(pickFromCamera),
    pickFile: () => add(pickFromFiles),
    take() {
      const { ready, waiting } = state.get();
      change({ error: null });
      hold(waiting);
      return ready;
    },
    giveBack: (sent) => hold([...sent, ...held()]),
    removeAt(index) {
      forgetLimit();
      hold(removeAttachmentAt(held(), index));
    },
    retry(uploadId) {
      const failed = state.get().uploads.find(({ id }) => id === uploadId);
      if (failed?.status !== "error" || !failed.retryable) return;
      if (!canPickAttachment(usedSlots())) return change({ error: ATTACHMENT_LIMIT_TEXT });
      enter(uploadId, { status: "uploading" });
      void upload(failed);
    },
    dismiss: drop,
    dispose() {
      stay.abort();
      stay = new AbortController();
      state.set(EMPTY);
    },
  };
}

async function readInTime(candidate: UploadCandidate): Promise<FormData | UploadDenial> {
  const outcome = await settleWithin(readForUpload(candidate), READING_LIMIT_MS);
  if (!outcome) throw new Error("Reading the file took too long");
  if (!outcome.ok) throw outcome.error;
  return outcome.value;
}

/** Pickers often don't tell the size, or tell another one, and only what may be sent is read into memory. */
async function readForUpload(candidate: UploadCandidate): Promise<FormData | UploadDenial> {
  const sizeBytes = (await fileSize(candidate.uri)) ?? (candidate.sizeBytes || null);
  if (sizeBytes === null) throw new Error("Nobody knows the size of the file");
  const denial = validateUpload({ mimeType: candidate.type, sizeBytes });
  if (denial) return denial;
  const form = new FormData();
  appendFormPart(form, "file", await buildUploadFormPart(candidate));
  return form;
}
