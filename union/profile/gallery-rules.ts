import type { GalleryPhoto, PhotoUploadResult } from "../records";

import { MIB } from "@/contracts/sizes";
import type { PickedImage } from "@/platform/media-picker";
import { PHOTO_EXTENSIONS, photoType } from "@/shell/photo-type";
import { formatMegabytes } from "@/shell/text/megabytes";

export const GALLERY_MAX_BYTES = 20 * MIB;
/** What one request may carry. */
export const GALLERY_PICK_LIMIT = 10;

type PickedPhoto = Pick<PickedImage, "uri" | "mimeType" | "fileSize">;
/** A file as the portal takes it. */
export type GalleryUpload = { uri: string; name: string; type: string };

/** `index` is the place that the photo would take in the gallery. A text says why the photo can't be sent. */
export function toGalleryUpload(photo: PickedPhoto, index: number): GalleryUpload | string {
  const type = photoType(photo);
  const extension = type && PHOTO_EXTENSIONS.get(type);
  if (!extension) return "Фото не подошло: нужен JPEG, PNG или WebP.";
  if ((photo.fileSize ?? 0) > GALLERY_MAX_BYTES) return "Фото не подошло: больше 20 МБ.";
  return { uri: photo.uri, name: `photo-${index + 1}.${extension}`, type };
}

/** The photo one place earlier or later, as far as there is one. */
export function movePhoto(photos: readonly GalleryPhoto[], id: string, step: -1 | 1): GalleryPhoto[] {
  const from = photos.findIndex((photo) => photo.id === id);
  const photo = photos[from];
  if (!photo) return [...photos];
  const to = Math.min(Math.max(from + step, 0), photos.length - 1);
  const others = photos.filter((other) => other !== photo);
  return [...others.slice(0, to), photo, ...others.slice(to)];
}

export function uploadSummary({ uploaded, failed }: PhotoUploadResult): string {
  const isHidden = uploaded.some(({ photo }) => !photo.isPublic);
  const stored = isHidden
    ? "Фото загружено, но скрыто от Знакомств — откройте его кнопкой «Показывать»."
    : "Фото загружено и уже видно в Знакомствах.";
  const refused = failed.map(({ fileName, message }) => `${fileName}: ${message}`);
  return [...(uploaded.length > 0 ? [stored] : []), ...refused].join(" ");
}

export function quotaLine(usedBytes: number, quotaBytes: number): string {
  return `${formatMegabytes(usedBytes)} из ${formatMegabytes(quotaBytes)}`;
}
