import { GALLERY_MAX_BYTES, GALLERY_PICK_LIMIT, toGalleryUpload } from "./gallery-rules";

import { deleteFile, fileSize } from "@/platform/files";
import type { PickedImage } from "@/platform/media-picker";
import { errorForLog } from "@/shell/api/error-text";
import { appendFormPart, buildUploadFormPart, type UploadFormPart } from "@/shell/api/upload-form-part";
import { isPhoto, toOwnPhoto } from "@/shell/own-file";
import { photoType } from "@/shell/photo-type";
import { settleWithin } from "@/shell/settle-within";

/** A photo that has not been read by then never will be. */
const READING_LIMIT_MS = 30_000;

export const UNREADABLE = "Не удалось получить фото.";

export type GalleryForm = {
  /** Null when no photo can be sent. */
  form: FormData | null;
  /** Why the first of those that can't be sent stays behind. */
  refusal: string | null;
  /** The form was sent, or won't be. */
  close: () => void;
};

/** One form for all that was picked. `shown` is the number of photos in the gallery: the names go on from there. */
export async function openGalleryForm(picked: readonly PickedImage[], shown: number): Promise<GalleryForm> {
  const form = new FormData();
  const files = new Set(picked.map(({ uri }) => uri));
  const refusals: string[] = [];
  if (picked.length > GALLERY_PICK_LIMIT) {
    refusals.push(`За один раз можно добавить не больше ${GALLERY_PICK_LIMIT} фото.`);
  }
  let accepted = 0;
  // One after another: a phone can't hold ten opened photos at once.
  for (const [index, photo] of picked.slice(0, GALLERY_PICK_LIMIT).entries()) {
    const outcome = await settleWithin(openPhoto(photo, shown + index), READING_LIMIT_MS);
    if (!outcome?.ok) {
      console.warn("[union] фото не прочитано", outcome ? errorForLog(outcome.error) : "");
      refusals.push(UNREADABLE);
    } else if (typeof outcome.value === "string") {
      refusals.push(outcome.value);
    } else {
      appendFormPart(form, "files", outcome.value);
      files.add(outcome.value.uri);
      accepted += 1;
    }
  }
  return {
    form: accepted > 0 ? form : null,
    refusal: refusals[0] ?? null,
    close() {
      // Pickers hand over copies.
      for (const uri of files) deleteFile(uri).catch(() => undefined);
    },
  };
}

/** A text for a photo that the portal wouldn't take. */
async function openPhoto(photo: PickedImage, index: number): Promise<UploadFormPart | string> {
  const ready = await readyPhoto(photo);
  const upload = toGalleryUpload(ready, index);
  if (typeof upload !== "string") return buildUploadFormPart(upload);
  if (ready.uri !== photo.uri) deleteFile(ready.uri).catch(() => undefined);
  return upload;
}

/** A camera's photos become smaller JPEGs that everybody can see. What would go out as it is has to fit already. */
async function readyPhoto(photo: PickedImage): Promise<PickedImage> {
  const { uri } = photo;
  const type = photoType(photo);
  const size = (await fileSize(uri)) ?? photo.fileSize ?? 0;
  if (type === null || (size > GALLERY_MAX_BYTES && !isPhoto(type)))
    return { uri, mimeType: type, fileSize: size };
  return toOwnPhoto(uri, type);
}
