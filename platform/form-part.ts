export type FilePart = {
  /** A file of the app's own: another app's document may come in pieces, and the first be taken for the whole. */
  uri: string;
  /** The file name and MIME type sent with the part. */
  name: string;
  type: string;
  /** What a browser sends; null on the phone. */
  content: Uint8Array | null;
};

/** The phone's networking streams the file from where it lies, so it must stay there until the form is sent. */
export function appendFilePart(form: FormData, field: string, { uri, name, type }: FilePart): void {
  const file: unknown = { uri, name, type };
  // React Native's own kind of form value, which the browser's type doesn't know.
  form.append(field, file as Blob);
}
