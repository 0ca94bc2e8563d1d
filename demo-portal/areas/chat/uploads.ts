/*
 * Takes in files for chat messages that are not sent yet and later turns references to them into
 * attachments. `keep` works out the kind from the MIME type, stores the bytes through `Files` and
 * remembers the result in a map under the storage key. `attach` looks that key up when a message
 * names it, so the upload has to come first. The map belongs to one `Uploads` instance, and
 * attaching leaves the entry in place.
 */
import { randomUUID } from "node:crypto";

import type { ChatAttachment, ChatUploadKind, ChatUploadResult } from "@/chat/records";
import { CHAT_MAX_ATTACHMENTS } from "@/contracts/catalogue";

import { isRecord } from "../../server/exchange";
import type { Files } from "../../server/files";
import type { FormPart } from "../../server/form";
import { readNumber, readText } from "../../server/input";
import { pictureSize } from "../../server/picture-size";
import { PortalError } from "../../server/portal-error";

const MIB = 1024 * 1024;
/**
 * Limits are in bytes. The type lists don't overlap, so the order of `KINDS` does not affect which
 * kind is found.
 */
const ADMITTED: Record<ChatUploadKind, { types: string[]; limit: number }> = {
  image: { types: ["image/jpeg", "image/png", "image/webp", "image/gif"], limit: 10 * MIB },
  file: {
    types: [
      "application/pdf",
      "text/plain",
      "application/msword",
      "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
      "application/vnd.ms-excel",
      "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet",
    ],
    limit: 25 * MIB,
  },
  // Browsers record webm.
  voice: { types: ["audio/mp4", "audio/webm"], limit: 15 * MIB },
};
const KINDS = ["image", "file", "voice"] as const;

/** Files put up for a message that is yet to be sent. */
export class Uploads {
  private readonly uploads = new Map<string, ChatUploadResult>();

  constructor(private readonly files: Files) {}

  keep({ bytes, mimeType, fileName }: FormPart): ChatUploadResult {
    const kind = KINDS.find((candidate) => ADMITTED[candidate].types.includes(mimeType));
    if (!kind) throw new PortalError(400, "Файлы такого вида не принимаются");
    // A file of exactly the limit passes: an image may have 10,485,760 bytes, and one more gives
    // 413. Dividing by `MIB` turns the limit back into the 10 shown in the message.
    if (bytes.length > ADMITTED[kind].limit) {
      throw new PortalError(413, `Файл слишком большой — до ${ADMITTED[kind].limit / MIB} МБ`);
    }
    // For files and voice this is null, and spreading null below adds nothing, so those uploads
    // carry no width or height.
    const size = kind === "image" ? pictureSize(bytes) : null;
    if (kind === "image" && !size) throw new PortalError(400, "Это не картинка");
    const key = this.files.keep(bytes, mimeType, kind === "file" ? fileName : null);
    const url = this.files.url(key);
    const upload = { kind, url, key, mimeType, sizeBytes: bytes.length, ...size };
    this.uploads.set(key, upload);
    return upload;
  }

  /** What a message says of its files is taken from the uploads themselves wherever they know it. */
  attach(value: unknown): ChatAttachment[] {
    // Leaving the field out means no attachments, whereas an empty array is refused below.
    if (value === undefined) return [];
    if (!Array.isArray(value) || value.length === 0 || value.length > CHAT_MAX_ATTACHMENTS) {
      throw new PortalError(400, `К сообщению можно приложить до ${CHAT_MAX_ATTACHMENTS} файлов`);
    }
    return value.map((input: unknown) => {
      const upload = isRecord(input) ? this.uploads.get(String(input.key)) : undefined;
      // The second `isRecord` narrows the type for `input.title` and the other reads below. One
      // unknown key refuses the whole list.
      if (!upload || !isRecord(input)) throw new PortalError(400, "Файл не найден. Приложите его ещё раз.");
      const { kind, url, mimeType, sizeBytes, width, height } = upload;
      return {
        ...EMPTY_ATTACHMENT,
        id: randomUUID(),
        kind,
        url,
        mimeType,
        sizeBytes,
        width: width ?? null,
        height: height ?? null,
        title: kind === "file" ? readText(input.title, "Имя файла", 255) : null,
        durationSec: kind === "voice" ? readNumber(input.durationSec, "Длина записи", 1, 24 * 60 * 60) : null,
        waveform: kind === "voice" ? readWaveform(input.waveform) : null,
      };
    });
  }
}

/**
 * Leaves out `id` and `kind`, which each user has to supply. Spread it first, so that the fields
 * after it win over the nulls.
 */
export const EMPTY_ATTACHMENT = {
  url: null,
  previewUrl: null,
  title: null,
  subtitle: null,
  mimeType: null,
  sizeBytes: null,
  width: null,
  height: null,
  durationSec: null,
  waveform: null,
  sourceService: null,
  sourceId: null,
};

function readWaveform(value: unknown): number[] {
  // An empty array passes, but a missing waveform is refused, since undefined is not an array.
  if (!Array.isArray(value) || value.length > 40) throw new PortalError(400, "Запись не разобрана");
  return value.map((level) => readNumber(level, "Громкость", 0, 100));
}
