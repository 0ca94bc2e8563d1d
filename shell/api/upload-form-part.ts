import { readForUpload } from "@/platform/files";
import { appendFilePart, type FilePart } from "@/platform/form-part";

/** A local file as a part of a multipart form. */
export type UploadFormPart = FilePart;

/** A file that can't be read fails here, before anything is sent. */
export async function buildUploadFormPart({
  uri,
  name,
  type,
}: Pick<UploadFormPart, "uri" | "name" | "type">): Promise<UploadFormPart> {
  return { uri, name, type, content: await readForUpload(uri) };
}

export function appendFormPart(form: FormData, field: string, part: UploadFormPart): void {
  appendFilePart(form, field, part);
}
