import {
  ALLOWED_FILE_MIME,
  normalizePickedDocument,
  normalizePickedImage,
  type UploadCandidate,
} from "./attachment-rules";

import { CHAT_MAX_ATTACHMENTS } from "@/contracts/chat";
import {
  pickDocument,
  pickImages,
  requestCamera,
  takeLostPictures,
  takePicture,
  type PickedImage,
} from "@/platform/media-picker";
import { errorForLog } from "@/shell/api/error-text";
import { CAMERA_REFUSED } from "@/shell/picker-trip";

export const ATTACHMENT_LIMIT_TEXT = `Нельзя прикрепить больше ${CHAT_MAX_ATTACHMENTS} вложений в одно сообщение`;

/** What the member chose, and what there is to say about the rest. */
export type PickedAttachments = { candidates: UploadCandidate[]; error: string | null };

const NOTHING: PickedAttachments = { candidates: [], error: null };

const refused = (error: string): PickedAttachments => ({ candidates: [], error });

function single(candidate: UploadCandidate | null, error: string): PickedAttachments {
  return candidate ? { candidates: [candidate], error: null } : refused(error);
}

function several(images: readonly PickedImage[], freeSlots: number): PickedAttachments {
  const fitting = images.slice(0, freeSlots);
  const candidates = fitting.flatMap((image) => normalizePickedImage(image) ?? []);
  const error = candidates.length < fitting.length ? "Не удалось определить тип фото" : null;
  return { candidates, error: fitting.length < images.length ? ATTACHMENT_LIMIT_TEXT : error };
}

export function pickFromGallery(freeSlots: number): Promise<PickedAttachments> {
  return orRefuse("Не удалось получить фото", async () =>
    several((await pickImages(freeSlots)) ?? [], freeSlots),
  );
}

/** What a picker had no chance to hand over: the system had ended the app behind it. */
export function pickLost(freeSlots: number): Promise<PickedAttachments> {
  return orRefuse("Не удалось получить фото", async () => several(await takeLostPictures(), freeSlots));
}

export function pickFromCamera(): Promise<PickedAttachments> {
  const failure = "Не удалось получить фото с камеры";
  return orRefuse(failure, async () => {
    if (!(await requestCamera())) {
      return refused(CAMERA_REFUSED);
    }
    const picture = await takePicture();
    return picture ? single(normalizePickedImage(picture), failure) : NOTHING;
  });
}

export function pickFromFiles(): Promise<PickedAttachments> {
  return orRefuse("Не удалось получить файл", async () => {
    const document = await pickDocument(ALLOWED_FILE_MIME);
    return document ? single(normalizePickedDocument(document), "Не удалось определить тип файла") : NOTHING;
  });
}

/** A phone without a camera app, or a file that its owner no longer hands out, must not end in silence. */
async function orRefuse(failure: string, pick: () => Promise<PickedAttachments>): Promise<PickedAttachments> {
  try {
    return await pick();
  } catch (error) {
    console.warn("[chat] выбор вложения не удался", errorForLog(error));
    return refused(failure);
  }
}
