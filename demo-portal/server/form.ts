import { PortalError } from "./portal-error";

export type FormPart = {
  name: string;
  /** Null for a plain field. */
  fileName: string | null;
  mimeType: string;
  bytes: Buffer;
};

/** The parts of a multipart body, in their order. */
export function readForm(contentType: string | undefined, body: Buffer): FormPart[] {
  const boundary = /^multipart\/form-data;.*boundary=(?:"([^"]+)"|([^;\s]+))/i.exec(contentType ?? "");
  if (!boundary) throw new PortalError(400, "Запрос не разобран: нужна форма с файлом");
  const mark = Buffer.from(`\r\n--${boundary[1] ?? boundary[2]}`);
  const text = Buffer.concat([Buffer.from("\r\n"), body]);
  const parts: FormPart[] = [];
  let start = text.indexOf(mark);
  while (start >= 0) {
    const end = text.indexOf(mark, start + mark.length);
    if (end < 0) break;
    const part = readPart(text.subarray(start + mark.length, end));
    if (part) parts.push(part);
    start = end;
  }
  return parts;
}

function readPart(part: Buffer): FormPart | null {
  const split = part.indexOf("\r\n\r\n");
  if (split < 0) return null;
  const headers = part.subarray(0, split).toString("utf8");
  const name = /[;\s]name="([^"]*)"/i.exec(headers)?.[1];
  if (name === undefined) return null;
  const fileName = /filename="([^"]*)"/i.exec(headers)?.[1] ?? null;
  const mimeType = /^content-type:\s*([^;\r\n]+)/im.exec(headers)?.[1]?.trim().toLowerCase() ?? "text/plain";
  return { name, fileName, mimeType, bytes: part.subarray(split + 4) };
}

export function findFile(parts: FormPart[], name: string): FormPart | null {
  return parts.find((part) => part.name === name && part.fileName !== null) ?? null;
}
