import { uploadDenialMessage, validateUpload, type UploadCandidate } from "../attachment-rules";

import { deleteFile, fileSize, ownFile } from "@/platform/files";
import { writeAsJpeg } from "@/platform/picture-encoder";
import { appendFormPart, buildUploadFormPart } from "@/shell/api/upload-form-part";
import { settleWithin } from "@/shell/settle-within";

/** A file that has not been read by then never will be. */
const READING_LIMIT_MS = 30_000;
const PHOTO_QUALITY = 0.9;

type FileToSend = Pick<UploadCandidate, "uri" | "name" | "type">;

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

/** A picture of a camera's kind. Others would lose their motion or their sharp edges, were they written anew. */
function isPhoto(type: string): boolean {
  return type.startsWith("image/") && !["image/gif", "image/png", "image/webp"].includes(type);
}

/** Photos become smaller, and everybody can see them. */
export async function toOwnFile(
  { uri, name, type }: FileToSend,
  quality = PHOTO_QUALITY,
): Promise<FileToSend> {
  if (!isPhoto(type)) return { uri: await ownFile(uri), name, type };
  const written = await writeAsJpeg(uri, quality);
  // The browser leaves them as they are.
  if (written === uri) return { uri, name, type };
  return { uri: written, name: `${name.replace(/\.\w+$/, "")}.jpg`, type: "image/jpeg" };
}
