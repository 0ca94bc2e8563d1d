import type { GalleryPhoto, PhotoUploadResult } from "./records";

import type { PickedImage } from "@/platform/media-picker";

const MIB = 1024 * 1024;

export const GALLERY_MAX_BYTES = 20 * MIB;
/** What one request may carry. */
export const GALLERY_PICK_LIMIT = 10;

const EXTENSIONS: ReadonlyMap<string, string> = new Map([
  ["image/jpeg", "jpg"],
  ["image/png", "png"],
  ["image/webp", "webp"],
]);
const TYPES: ReadonlyMap<string, string> = new Map([
  ["jpg", "image/jpeg"],
  ["jpeg", "image/jpeg"],
  ["png", "image/png"],
  ["webp", "image/webp"],
]);

type PickedPhoto = Pick<PickedImage, "uri" | "mimeType" | "fileSize">;
/** A file as the portal takes it. */
export type GalleryUpload = { uri: string; name: string; type: string };

/** Null when neither the picker nor the name of the file tells. */
export function photoType({ uri, mimeType }: PickedPhoto): string | null {
  const extension = /\.([a-z0-9]+)(?:\?.*)?$/i.exec(uri)?.[1];
  return mimeType || TYPES.get(extension?.toLowerCase() ?? "") || null;
}

/** `index` is the place that the photo would take in the gallery. A text says why the photo can't be sent. */
export function toGalleryUpload(photo: PickedPhoto, index: number): GalleryUpload | string {
  const type = photoType(photo);
  const extension = type && EXTENSIONS.get(type);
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
  return `${megabytes(usedBytes)} из ${megabytes(quotaBytes)}`;
}

function megabytes(bytes: number): string {
  const tenths = Math.round((10 * bytes) / MIB);
  return `${(tenths / 10).toFixed(1).replace(".", ",")} МБ`;
}
