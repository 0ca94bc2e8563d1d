import {
  CHAT_STATUS_IMAGE_MAX_BYTES,
  CHAT_STATUS_IMAGE_MIME_TYPES,
  CHAT_STATUS_TEXT_MAX,
  CHAT_STATUS_VIDEO_MAX_BYTES,
  CHAT_STATUS_VIDEO_MAX_SECONDS,
  CHAT_STATUS_VIDEO_MIME_TYPES,
} from "@/contracts/chat";
import type { PickedMedia } from "@/platform/media-picker";
import { twoDigits } from "@/shell/text/two-digits";

export type StatusMediaKind = "photo" | "video";

/** The file that goes with a status. */
export type PickedStatusMedia = {
  uri: string;
  name: string;
  /** A MIME type. */
  type: string;
  kind: StatusMediaKind;
  /** 0 when the picker doesn't tell. */
  sizeBytes: number;
  durationSec: number | null;
  width: number | null;
  height: number | null;
};

const TYPE_BY_EXTENSION: ReadonlyMap<string, string> = new Map([
  ["jpg", "image/jpeg"],
  ["jpeg", "image/jpeg"],
  ["png", "image/png"],
  ["webp", "image/webp"],
  ["mp4", "video/mp4"],
  ["webm", "video/webm"],
]);

/** Cameras stop a moment late. */
const LENGTH_TOLERANCE_SECONDS = 0.5;

export function normalizePickedStatusMedia(asset: PickedMedia, now = Date.now()): PickedStatusMedia {
  const { uri, mimeType, fileName, fileSize, duration, width, height } = asset;
  const isVideo = asset.type === "video";
  const type = mimeType || typeOf(uri) || (isVideo ? "video/unknown" : "image/unknown");
  const kind = statusKindOf(type) ?? (isVideo ? "video" : "photo");
  const suffix = type.split("/")[1] || (kind === "video" ? "mp4" : "jpg");
  return {
    uri,
    name: fileName || `${kind}-${now}.${suffix}`,
    type,
    kind,
    sizeBytes: fileSize ?? 0,
    durationSec: duration && duration > 0 ? duration / 1000 : null,
    width: width || null,
    height: height || null,
  };
}

function typeOf(uri: string): string | undefined {
  const extension = /\.([a-z0-9]+)(?:\?.*)?$/i.exec(uri)?.[1];
  return extension && TYPE_BY_EXTENSION.get(extension.toLowerCase());
}

/** Null for what a status can't show. */
function statusKindOf(mimeType: string): StatusMediaKind | null {
  const isIn = (types: readonly string[]) => types.includes(mimeType);
  if (isIn(CHAT_STATUS_IMAGE_MIME_TYPES)) return "photo";
  return isIn(CHAT_STATUS_VIDEO_MIME_TYPES) ? "video" : null;
}

/** Why the file can't be published; null when it can. */
export function statusMediaDenial({
  type,
  sizeBytes,
  durationSec,
}: Pick<PickedStatusMedia, "type" | "sizeBytes" | "durationSec">): string | null {
  const kind = statusKindOf(type);
  if (kind === null) return "В статус можно приложить фото (JPEG, PNG, WebP) или видео (MP4, WebM)";
  if (kind === "photo") return sizeBytes > CHAT_STATUS_IMAGE_MAX_BYTES ? "Фото больше 10 МБ" : null;
  if (sizeBytes > CHAT_STATUS_VIDEO_MAX_BYTES) return "Видео больше 50 МБ";
  return (durationSec ?? 0) > CHAT_STATUS_VIDEO_MAX_SECONDS + LENGTH_TOLERANCE_SECONDS
    ? `Видео длиннее ${CHAT_STATUS_VIDEO_MAX_SECONDS} секунд`
    : null;
}

export function statusTextDenial(text: string, hasMedia: boolean): string | null {
  const length = text.trim().length;
  if (length > CHAT_STATUS_TEXT_MAX) return `Текст статуса длиннее ${CHAT_STATUS_TEXT_MAX} знаков`;
  return length > 0 || hasMedia ? null : "Напишите текст или приложите фото или видео";
}

type Draft = { text: string; media: PickedStatusMedia | null };

export function statusDenial({ text, media }: Draft): string | null {
  return (media && statusMediaDenial(media)) ?? statusTextDenial(text, media !== null);
}

export function canPublishStatus({ pending, ...draft }: Draft & { pending: boolean }): boolean {
  return !pending && statusDenial(draft) === null;
}

/** Null when there is nothing to send. */
export function statusFormText(text: string): string | null {
  return text.trim() || null;
}

/** Minutes and seconds, also beyond an hour; empty for an unknown length. */
export function formatStatusDuration(seconds: number | null): string {
  if (seconds === null || !Number.isFinite(seconds)) return "";
  const total = Math.max(0, Math.round(seconds));
  return `${Math.floor(total / 60)}:${twoDigits(total % 60)}`;
}
