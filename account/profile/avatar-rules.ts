import { PHOTO_EXTENSIONS, photoType } from "@/shell/photo-type";

/** What the gallery or the camera tells about a picture; either may leave out its type and size. */
export type PickedPicture = { uri: string; mimeType?: string | null; fileSize?: number | null };

/** A picture ready for upload; size 0 when it wasn't reported. */
export type AvatarFile = { uri: string; name: string; type: string; sizeBytes: number };
export type AvatarDenial = "unsupported_type" | "file_too_large";

export const MAX_AVATAR_BYTES = 5 * 1024 * 1024;

export const AVATAR_MIME_EXTENSIONS = PHOTO_EXTENSIONS;

export function normalizePickedAvatar(picture: PickedPicture): AvatarFile | null {
  const type = photoType(picture);
  if (type === null) return null;
  const extension = AVATAR_MIME_EXTENSIONS.get(type) ?? (type.split("/")[1] || "bin");
  return { uri: picture.uri, name: `avatar.${extension}`, type, sizeBytes: picture.fileSize ?? 0 };
}

export function validateAvatar({
  type,
  sizeBytes,
}: Pick<AvatarFile, "type" | "sizeBytes">): AvatarDenial | null {
  if (!AVATAR_MIME_EXTENSIONS.has(type)) return "unsupported_type";
  return sizeBytes > MAX_AVATAR_BYTES ? "file_too_large" : null;
}

export function avatarDenialMessage(denial: AvatarDenial): string {
  return denial === "file_too_large"
    ? "Фото слишком большое — до 5 МБ."
    : "Такое фото не подойдёт. Нужен JPEG, PNG или WebP.";
}
