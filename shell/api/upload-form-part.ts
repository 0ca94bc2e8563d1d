import { readFileBytes } from "@/platform/files";
import { appendFilePart, type FilePart } from "@/platform/form-part";

/** A local file as a part of a multipart form. */
export type UploadFormPart = FilePart;

/** Reads the whole file, so one that can't be read fails here, before anything is sent. */
export async function buildUploadFormPart(file: {
  uri: string;
  name: string;
  type: string;
}): Promise<UploadFormPart> {
  const content = await readFileBytes(file.uri);
  return { uri: file.uri, name: file.name, type: file.type, bytes: () => content };
}

export function appendFormPart(form: FormData, field: string, part: UploadFormPart): void {
  appendFilePart(form, field, part);
}
