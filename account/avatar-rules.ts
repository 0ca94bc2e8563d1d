/** What the gallery or the camera tells about a picture; either may leave out its type and size. */
export type PickedPicture = { uri: string; mimeType?: string | null; fileSize?: number | null };

/** A picture ready for upload; size 0 when it wasn't reported. */
export type AvatarFile = { uri: string; name: string; type: string; sizeBytes: number };
export type AvatarDenial = "unsupported_type" | "file_too_large";

export const MAX_AVATAR_BYTES = 5 * 1024 * 1024;

export const AVATAR_MIME_EXTENSIONS: ReadonlyMap<string, string> = new Map([
  ["image/jpeg", "jpg"],
  ["image/png", "png"],
  ["image/webp", "webp"],
]);

/** Names refused kinds too, so that they are refused for their kind. */
const TYPES_BY_EXTENSION: ReadonlyMap<string, string> = new Map([
  ["jpg", "image/jpeg"],
  ["jpeg", "image/jpeg"],
  ["png", "image/png"],
  ["webp", "image/webp"],
  ["gif", "image/gif"],
  ["heic", "image/heic"],
  ["heif", "image/heif"],
]);

function typeFromExtension(uri: string): string | undefined {
  const extension = /\.([a-z0-9]+)(\?.*)?$/i.exec(uri)?.[1];
  return extension && TYPES_BY_EXTENSION.get(extension.toLowerCase());
}

export function normalizePickedAvatar({ uri, mimeType, fileSize }: PickedPicture): AvatarFile | null {
  const type = mimeType ?? typeFromExtension(uri);
  if (!type) return null;
  const extension = AVATAR_MIME_EXTENSIONS.get(type) ?? (type.split("/")[1] || "bin");
  return { uri, name: `avatar.${extension}`, type, sizeBytes: fileSize ?? 0 };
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
