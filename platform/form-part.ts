import { File, Paths } from "expo-file-system";

import { randomUuid } from "./crypto";

export type FilePart = {
  uri: string;
  /** The file name and MIME type sent with the part. */
  name: string;
  type: string;
  /** The whole content, held in memory. */
  bytes: () => Uint8Array;
};

/** The phone's networking streams the file from where it lies, so it must stay there until the form is sent. */
export function appendFilePart(form: FormData, field: string, { uri, name, type, bytes }: FilePart): void {
  const file: unknown = { uri: uri.startsWith("content:") ? ownCopy(bytes()) : uri, name, type };
  // React Native's own kind of form value, which the browser's type doesn't know.
  form.append(field, file as Blob);
}

/** A document of another app may come in pieces, and the networking would take the first for the whole. */
function ownCopy(content: Uint8Array): string {
  const file = new File(Paths.cache, randomUuid());
  file.write(content);
  return file.uri;
}
