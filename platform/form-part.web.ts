import type { FilePart } from "./form-part";

export function appendFilePart(form: FormData, field: string, { name, type, content }: FilePart): void {
  form.append(field, new File(content ? [new Uint8Array(content)] : [], name, { type }));
}
