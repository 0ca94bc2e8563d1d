import { BLOG_IMAGE_MAX_BYTES } from "@/contracts/blog";
import { deleteFile } from "@/platform/files";
import type { PickedImage } from "@/platform/media-picker";
import { errorForLog } from "@/shell/api/error-text";
import { toOwnPhoto } from "@/shell/own-file";
import { PHOTO_EXTENSIONS, photoType } from "@/shell/photo-type";
import { settleWithin } from "@/shell/settle-within";
import { withPlural } from "@/shell/text/plural";

/** A photo as it goes out with a post. */
export type BlogPhoto = {
  uri: string;
  name: string;
  /** A MIME type. */
  type: string;
  /** 0 when the picker doesn't tell. */
  sizeBytes: number;
  /** Its own among the photos of the draft. */
  key: string;
};

type PhotoDenial = "unknown_type" | "unsupported_type" | "file_too_large";
type PhotoFile = Pick<PickedImage, "uri" | "mimeType" | "fileSize">;

/** A photo that has not been read by then never will be. */
const READING_LIMIT_MS = 30_000;

export function normalizeBlogPhoto(
  photo: PhotoFile,
  index: number,
  now = Date.now(),
): BlogPhoto | PhotoDenial {
  const type = photoType(photo);
  if (type === null) return "unknown_type";
  const extension = PHOTO_EXTENSIONS.get(type);
  if (!extension) return "unsupported_type";
  const { uri, fileSize: sizeBytes } = photo;
  if ((sizeBytes ?? 0) > BLOG_IMAGE_MAX_BYTES) return "file_too_large";
  return {
    uri,
    name: `photo-${index + 1}.${extension}`,
    type,
    sizeBytes: sizeBytes ?? 0,
    key: `${now}-${index}-${uri}`,
  };
}

const REASONS: Record<PhotoDenial, string> = {
  file_too_large: "больше 10 МБ.",
  unknown_type: "не удалось определить тип файла.",
  unsupported_type: "нужен JPEG, PNG или WebP.",
};

export function blogPhotoDenialMessage(denial: PhotoDenial, count = 1): string {
  const refused =
    count <= 1
      ? "Фотография не подошла"
      : withPlural(count, "фотография не подошла", "фотографии не подошли", "фотографий не подошли");
  return `${refused}: ${REASONS[denial]}`;
}

/** `offset` is the number of photos in the draft: the names go on from there. */
export function takeBlogAssets(
  assets: readonly PhotoFile[],
  offset: number,
  now = Date.now(),
): { photos: BlogPhoto[]; denial: string | null } {
  const taken = assets.map((asset, index) => normalizeBlogPhoto(asset, offset + index, now));
  const denials = taken.filter((photo) => typeof photo === "string");
  return {
    photos: taken.filter((photo) => typeof photo !== "string"),
    denial: denials[0] ? blogPhotoDenialMessage(denials[0], denials.length) : null,
  };
}

/**
 * What the member has picked, as it can be sent. Photos of a phone's own kind become JPEGs that everybody can see.
 * `unread` is how many couldn't be opened.
 */
export async function readyBlogPhotos(
  picked: readonly PickedImage[],
): Promise<{ files: PhotoFile[]; unread: number }> {
  const files: PhotoFile[] = [];
  // One after another: a phone can't hold ten opened photos at once.
  for (const photo of picked) {
    const outcome = await settleWithin(readyPhoto(photo), READING_LIMIT_MS);
    if (outcome?.ok) files.push(outcome.value);
    else console.warn("[blog] фото не прочитано", outcome ? errorForLog(outcome.error) : "");
  }
  return { files, unread: picked.length - files.length };
}

async function readyPhoto(photo: PickedImage): Promise<PhotoFile> {
  const type = photoType(photo);
  if (type === null) return photo;
  const own = await toOwnPhoto(photo.uri, type);
  if (own.uri !== photo.uri) discardPhotos([photo]);
  return own;
}

/** Pickers hand over copies. */
export function discardPhotos(photos: readonly { uri: string }[]): void {
  for (const { uri } of photos) deleteFile(uri).catch(() => undefined);
}
