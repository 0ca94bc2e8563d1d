import { uploadDenialMessage, validateUpload, type UploadCandidate } from "./attachment-rules";

import { deleteFile, fileSize } from "@/platform/files";
import { appendFormPart, buildUploadFormPart } from "@/shell/api/upload-form-part";
import { isPhoto, toOwnFile } from "@/shell/own-file";
import { settleWithin } from "@/shell/settle-within";

/** A file that has not been read by then never will be. */
const READING_LIMIT_MS = 30_000;

export type UploadForm = {
  form: FormData;
  /** The form was sent, or won't be. */
  close: () => void;
};

/** Why the file can't be sent, now or later. */
type Refusal = { refusal: string };

/** What the server takes. Null, or the words for the member. */
type UploadRule = (file: { type: string; sizeBytes: number }) => string | null;

/** Fails when the file can't be read. */
export async function openUploadForm(
  candidate: UploadCandidate,
  rule: UploadRule = attachmentRefusal,
): Promise<UploadForm | Refusal> {
  const reading = readFile(candidate, rule);
  const outcome = await settleWithin(reading, READING_LIMIT_MS);
  if (outcome?.ok) return outcome.value;
  if (outcome) throw outcome.error;
  reading.then((late) => "form" in late && late.close()).catch(() => undefined);
  throw new Error("Reading the file took too long");
}

/** Pickers often don't tell the size, or tell another one, and only what may be sent is read into memory. */
async function readFile(candidate: UploadCandidate, rule: UploadRule): Promise<UploadForm | Refusal> {
  const { uri, type } = candidate;
  const refusal = isPhoto(type)
    ? null
    : rule({ type, sizeBytes: (await fileSize(uri)) ?? candidate.sizeBytes });
  if (refusal !== null) return { refusal };

  const file = await toOwnFile(candidate);
  const close = () => {
    if (file.uri !== uri) deleteFile(file.uri).catch(() => undefined);
  };
  try {
    const size = await fileSize(file.uri);
    if (size === null) throw new Error("The file has gone");
    const lateRefusal = size === 0 ? "Файл пустой" : rule({ type: file.type, sizeBytes: size });
    if (lateRefusal !== null) {
      close();
      return { refusal: lateRefusal };
    }
    const form = new FormData();
    appendFormPart(form, "file", await buildUploadFormPart(file));
    return { form, close };
  } catch (error) {
    close();
    throw error;
  }
}

function attachmentRefusal({ type, sizeBytes }: Parameters<UploadRule>[0]): string | null {
  const denial = validateUpload({ mimeType: type, sizeBytes });
  return denial && uploadDenialMessage(denial);
}
