/*
 * Decides which picked files may be sent and brings the pickers' answers to one shape,
 * `UploadCandidate`. A picture or document is normalized first, then its type and size are checked
 * by `validateUpload`, whose denial has a text of its own. The slot functions count how many more
 * attachments fit into a message.
 */
import type { ChatUploadKind } from "../records";

import { CHAT_MAX_ATTACHMENTS } from "@/contracts/chat";
import { MIB } from "@/contracts/sizes";
import type { PickedDocument, PickedImage } from "@/platform/media-picker";

export const ALLOWED_IMAGE_MIME: readonly string[] = ["image/jpeg", "image/png", "image/webp", "image/gif"];
export const ALLOWED_FILE_MIME: readonly string[] = [
  "application/pdf",
  "text/plain",
  "application/msword",
  "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
  "application/vnd.ms-excel",
  "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet",
];
export const ALLOWED_VOICE_MIME: readonly string[] = ["audio/mp4"];

/**
 * `uploadDenialMessage` spells out the limits for photos and documents in words, so a change here
 * has to be made there too.
 */
export const MAX_IMAGE_BYTES = 10 * MIB;
export const MAX_FILE_BYTES = 25 * MIB;
export const MAX_VOICE_BYTES = 15 * MIB;

/**
 * Used only when the picker names no type. HEIC isn't listed, so such a picture without a type is
 * turned away.
 */
const IMAGE_TYPE_BY_EXTENSION: ReadonlyMap<string, string> = new Map([
  ["jpg", "image/jpeg"],
  ["jpeg", "image/jpeg"],
  ["png", "image/png"],
  ["webp", "image/webp"],
  ["gif", "image/gif"],
]);

/** A picked file, ready to be checked and uploaded. */
export type UploadCandidate = {
  uri: string;
  name: string;
  type: string;
  /** 0 when the picker doesn't tell. */
  sizeBytes: number;
  width?: number;
  height?: number;
};

export type UploadDenial = "unsupported_type" | "file_too_large";

/**
 * Compares exactly: upper case or an added parameter such as "; charset=utf-8" gives null.
 */
export function attachmentKindFor(mimeType: string): ChatUploadKind | null {
  if (ALLOWED_IMAGE_MIME.includes(mimeType)) return "image";
  if (ALLOWED_FILE_MIME.includes(mimeType)) return "file";
  if (ALLOWED_VOICE_MIME.includes(mimeType)) return "voice";
  return null;
}

/**
 * Any kind other than image and voice gets the limit of files.
 */
export function maxBytesFor(kind: string): number {
  if (kind === "image") return MAX_IMAGE_BYTES;
  return kind === "voice" ? MAX_VOICE_BYTES : MAX_FILE_BYTES;
}

/** Null when the file may be sent. */
export function validateUpload({
  mimeType,
  sizeBytes,
}: {
  mimeType: string;
  sizeBytes: number;
}): UploadDenial | null {
  const kind = attachmentKindFor(mimeType);
  if (!kind) return "unsupported_type";
  // The limit itself still passes: an image of 10 MiB is allowed, one byte more is not. An unknown
  // size is 0 and passes as well, so the real size has to be measured elsewhere.
  return sizeBytes > maxBytesFor(kind) ? "file_too_large" : null;
}

export function uploadDenialMessage(denial: UploadDenial): string {
  return denial === "file_too_large"
    ? "Файл слишком большой. Фото — до 10 МБ, документы — до 25 МБ."
    : "Такой файл нельзя отправить. Подходят фото (JPEG, PNG, WebP, GIF) и документы (PDF, Word, Excel, текст).";
}

export function remainingAttachmentSlots(used: number, max: number = CHAT_MAX_ATTACHMENTS): number {
  // More may be used than allowed; 12 of 10 gives 0, not -2.
  return Math.max(0, max - used);
}

/**
 * An undefined `max` falls back to the default of `remainingAttachmentSlots`.
 */
export function canPickAttachment(used: number, max?: number): boolean {
  return remainingAttachmentSlots(used, max) > 0;
}

/** The chosen files that have not become attachments yet: on their way, or failed. */
export type PendingUploads = readonly { status: string }[];

/**
 * Failed uploads don't count, so they alone don't hold a message back.
 */
export function isUploading(uploads: PendingUploads): boolean {
  return uploads.some(({ status }) => status === "uploading");
}

/** Null when the picture's type can't be told. */
export function normalizePickedImage(image: PickedImage, now = Date.now()): UploadCandidate | null {
  // The picker's word goes before the extension and isn't checked against the allowed types here:
  // "image/heic" passes through.
  const type = image.mimeType ?? imageTypeOf(image.uri);
  if (!type) return null;
  const { uri, fileName, fileSize, width, height } = image;
  // An empty file name is replaced as well: "image/png" gives "photo-<now>.png". Width and height
  // are left out altogether when unknown, not set to undefined.
  return {
    uri,
    name: fileName || `photo-${now}.${type.split("/")[1] ?? "jpg"}`,
    type,
    sizeBytes: fileSize ?? 0,
    ...(width != null && { width }),
    ...(height != null && { height }),
  };
}

/** Null without a type. */
export function normalizePickedDocument({
  uri,
  name,
  mimeType,
  size,
}: PickedDocument): UploadCandidate | null {
  // The type isn't guessed from the name, as it is for pictures.
  return mimeType ? { uri, name, type: mimeType, sizeBytes: size ?? 0 } : null;
}

function imageTypeOf(uri: string): string | undefined {
  // Takes letters and digits after a dot, up to the end or a "?": "a.b.JPG?x=1" gives "JPG", which
  // is then looked up in lower case.
  const extension = /\.([a-z0-9]+)(?:\?|$)/i.exec(uri)?.[1];
  return extension && IMAGE_TYPE_BY_EXTENSION.get(extension.toLowerCase());
}
