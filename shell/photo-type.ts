type PickedPhoto = { uri: string; mimeType?: string | null };

/** The kinds that the portal takes, each with the ending of its files' names. */
export const PHOTO_EXTENSIONS: ReadonlyMap<string, string> = new Map([
  ["image/jpeg", "jpg"],
  ["image/png", "png"],
  ["image/webp", "webp"],
]);

/** Refused kinds too, so that they are refused for their kind. */
const TYPES: ReadonlyMap<string, string> = new Map([
  ["jpg", "image/jpeg"],
  ["jpeg", "image/jpeg"],
  ["png", "image/png"],
  ["webp", "image/webp"],
  ["gif", "image/gif"],
  ["heic", "image/heic"],
  ["heif", "image/heif"],
]);

/** The MIME type of a picked photo; null when neither the picker nor the name of the file tells. */
export function photoType({ uri, mimeType }: PickedPhoto): string | null {
  const extension = /\.([a-z0-9]+)(?:\?.*)?$/i.exec(uri)?.[1];
  return mimeType || TYPES.get(extension?.toLowerCase() ?? "") || null;
}
