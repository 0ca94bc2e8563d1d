import type { FilePart } from "./form-part";

export function appendFilePart(form: FormData, field: string, { name, type, bytes }: FilePart): void {
  form.append(field, new File([new Uint8Array(bytes())], name, { type }));
}
