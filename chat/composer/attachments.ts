import type { ChatApi } from "../chat-api";
import type { ChatAttachmentInput, ChatUploadResult } from "../records";
import { newLocalId } from "../room/room-messages";
import { canPickAttachment, remainingAttachmentSlots, type UploadCandidate } from "./attachment-rules";
import { removeAttachmentAt, toAttachmentInput } from "./composer-rules";
import {
  ATTACHMENT_LIMIT_TEXT,
  pickFromCamera,
  pickFromFiles,
  pickFromGallery,
  pickLost,
  type PickedAttachments,
} from "./pick-attachments";
import { openUploadForm } from "./upload-form";

import { CHAT_MAX_ATTACHMENTS } from "@/contracts/chat";
import { deleteFile } from "@/platform/files";
import { errorForLog } from "@/shell/api/error-text";
import { chooseFor, wasChoosingFor } from "@/shell/picker-trip";
import { createStore, type ReadableStore } from "@/shell/store";

type UploadPhase = { status: "uploading" } | { status: "error"; error: string; retryable: boolean };

const UPLOAD_FAILED: UploadPhase = { status: "error", error: "Файл не загрузился", retryable: true };

/** A chosen file on its way to the server, or one that didn't get there. */
export type ChosenFile = { id: string; candidate: UploadCandidate } & UploadPhase;

/** A picker is open, or has yet to hand over what was chosen there: nothing may leave without it. */
export type OpenChoice = {
  id: string;
  candidate: null;
  status: "uploading";
  /** The member sees the room again. */
  isBack: boolean;
};

export type ComposerUpload = ChosenFile | OpenChoice;

export type AttachmentsState = {
  /** What the next message carries. */
  ready: readonly ChatAttachmentInput[];
  /** More than one message may carry, after a failed one came back. They go with the message after it. */
  waiting: readonly ChatAttachmentInput[];
  uploads: readonly ComposerUpload[];
  /** Where the uploaded pictures lie on this phone, by their keys. */
  pictures: ReadonlyMap<string, string>;
  error: string | null;
};

export type RoomAttachments = ReadableStore<AttachmentsState> & {
  pickFromGallery: () => Promise<void>;
  takePhoto: () => Promise<void>;
  pickFile: () => Promise<void>;
  /** Brings back what was chosen for this room when the system ended the app behind the picker. */
  restoreChoice: () => Promise<void>;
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

const EMPTY: AttachmentsState = { ready: [], waiting: [], uploads: [], pictures: new Map(), error: null };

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
    forgetPictures();
  }

  /** The phone's own copies are needed only for as long as their pictures stand here. */
  function forgetPictures(): void {
    const { pictures } = state.get();
    const keys = new Set(held().map(({ key }) => key));
    const gone = [...pictures].filter(([key]) => !keys.has(key));
    if (gone.length === 0) return;
    change({ pictures: new Map([...pictures].filter(([key]) => keys.has(key))) });
    for (const [, uri] of gone) discard(uri);
  }

  /** What was told about the limit stands until the member makes room. */
  function forgetLimit(): void {
    if (state.get().error === ATTACHMENT_LIMIT_TEXT) change({ error: null });
  }

  const drop = (id: string) => change({ uploads: state.get().uploads.filter((upload) => upload.id !== id) });

  function enter({ id, candidate }: ChosenFile, phase: UploadPhase): void {
    const uploads = state
      .get()
      .uploads.map((upload) => (upload.id === id ? { id, candidate, ...phase } : upload));
    change({ uploads });
  }

  function keep({ id, candidate }: ChosenFile, result: ChatUploadResult): void {
    const input = toAttachmentInput(result, candidate.name);
    if (input.kind === "image") {
      change({ pictures: new Map(state.get().pictures).set(input.key, candidate.uri) });
    } else {
      discard(candidate.uri);
    }
    hold([...held(), input]);
    drop(id);
  }

  async function upload(file: ChosenFile): Promise<void> {
    const { signal } = stay;
    try {
      const opened = await openUploadForm(file.candidate);
      if ("refusal" in opened) {
        if (!signal.aborted) enter(file, { status: "error", error: opened.refusal, retryable: false });
        return;
      }
      try {
        if (signal.aborted) return;
        const result = await api.upload(conversationId, opened.form, signal);
        if (!signal.aborted) keep(file, result);
      } finally {
        opened.close();
      }
    } catch (error) {
      if (signal.aborted) return;
      console.warn("[chat] загрузка вложения не удалась", errorForLog(error));
      isLineSilent = error instanceof Error && error.name === "TimeoutError";
      enter(file, UPLOAD_FAILED);
    }
  }

  async function choose(pick: (freeSlots: number) => Promise<PickedAttachments>): Promise<ChosenFile[]> {
    const { signal } = stay;
    const freeSlots = remainingAttachmentSlots(usedSlots());
    change({ error: freeSlots > 0 ? null : ATTACHMENT_LIMIT_TEXT });
    if (freeSlots === 0) return [];
    const id = newLocalId();
    const others = () => state.get().uploads.filter((upload) => upload.id !== id);
    const wait = (isBack: boolean) => {
      if (signal.aborted) return;
      change({ uploads: [...others(), { id, candidate: null, status: "uploading", isBack }] });
    };
    wait(false);
    const { candidates, error } = await chooseFor(conversationId, () => pick(freeSlots), {
      onReturn: wait,
      onOverdue: () => drop(id),
    });
    if (signal.aborted) {
      for (const { uri } of candidates) discard(uri);
      return [];
    }
    // All at once, so that no message leaves between two of them.
    const chosen = candidates.map((candidate): ChosenFile => {
      return { id: newLocalId(), candidate, status: "uploading" };
    });
    change({ uploads: [...others(), ...chosen], ...(error && { error }) });
    return chosen;
  }

  async function add(pick: (freeSlots: number) => Promise<PickedAttachments>): Promise<void> {
    const { signal } = stay;
    const chosen = await choose(pick);
    isLineSilent = false;
    for (const file of chosen) {
      if (signal.aborted) return;
      if (isLineSilent) enter(file, UPLOAD_FAILED);
      else await upload(file);
    }
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    pickFromGallery: () => add(pickFromGallery),
    takePhoto: () => add(pickFromCamera),
    pickFile: () => add(pickFromFiles),
    async restoreChoice() {
      if (wasChoosingFor(conversationId)) await add(pickLost);
    },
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
      enter(failed, { status: "uploading" });
      void upload(failed);
    },
    dismiss(uploadId) {
      const uri = state.get().uploads.find(({ id }) => id === uploadId)?.candidate?.uri;
      drop(uploadId);
      if (uri) discard(uri);
    },
    dispose() {
      stay.abort();
      stay = new AbortController();
      const { uploads, pictures } = state.get();
      state.set(EMPTY);
      for (const uri of [...uploads.flatMap(({ candidate }) => candidate?.uri ?? []), ...pictures.values()]) {
        discard(uri);
      }
    },
  };
}

/** Pickers hand over copies, but for another app's documents, which are left alone. */
function discard(uri: string): void {
  deleteFile(uri).catch(() => undefined);
}
