import { randomBytes } from "node:crypto";

import { Exchange, PORTAL_ORIGIN, Reply } from "./exchange";
import { PortalError } from "./portal-error";

/** Seeded files are drawn or sounded when first asked for. */
type StoredFile = { mimeType: string; name: string | null; bytes: () => Buffer };

const EXTENSIONS: Record<string, string> = {
  "image/jpeg": "jpg",
  "image/png": "png",
  "image/webp": "webp",
  "image/gif": "gif",
  "audio/mp4": "m4a",
  "audio/webm": "webm",
  "audio/wav": "wav",
  "video/mp4": "mp4",
  "video/webm": "webm",
  "application/pdf": "pdf",
  "text/plain": "txt",
};

/** Everything that members and seeds put up, served by key alone: no path on the disk is ever made of one. */
export class Files {
  private readonly files = new Map<string, StoredFile>();

  /** Keeps an upload under a key that nobody can guess. */
  keep(bytes: Buffer, mimeType: string, name: string | null = null): string {
    const extension = EXTENSIONS[mimeType] ?? "bin";
    return this.seed(`${randomBytes(12).toString("hex")}.${extension}`, mimeType, () => bytes, name);
  }

  seed(key: string, mimeType: string, make: () => Buffer, name: string | null = null): string {
    let made: Buffer | null = null;
    this.files.set(key, { mimeType, name, bytes: () => (made ??= make()) });
    return key;
  }

  has(key: string): boolean {
    return this.files.has(key);
  }

  url(key: string): string {
    return `${PORTAL_ORIGIN}/files/${key}`;
  }

  serve(exchange: Exchange): Reply {
    const file = this.files.get(exchange.param("key"));
    if (!file) throw new PortalError(404, "Файл не найден");
    const bytes = file.bytes();
    const headers: Record<string, string> = {
      "Content-Type": file.mimeType.startsWith("text/") ? `${file.mimeType}; charset=utf-8` : file.mimeType,
      "Accept-Ranges": "bytes",
      "Cache-Control": "private, max-age=3600",
      "X-Content-Type-Options": "nosniff",
    };
    if (file.name) {
      headers["Content-Disposition"] = `inline; filename*=UTF-8''${encodeURIComponent(file.name)}`;
    }
    const asked = exchange.headers.range;
    if (!asked) return new Reply(200, headers, bytes);
    const range = parseRange(asked, bytes.length);
    if (!range) return new Reply(416, { "Content-Range": `bytes */${bytes.length}` });
    headers["Content-Range"] = `bytes ${range.from}-${range.to}/${bytes.length}`;
    return new Reply(206, headers, bytes.subarray(range.from, range.to + 1));
  }
}

/** "bytes=0-99", "bytes=100-" and "bytes=-100", the last meaning the last hundred. */
export function parseRange(text: string, size: number): { from: number; to: number } | null {
  const [, first = "", last = ""] = /^bytes=(\d*)-(\d*)$/.exec(text) ?? [];
  if (first === "" && last === "") return null;
  const from = first === "" ? Math.max(0, size - Number(last)) : Number(first);
  const to = first === "" || last === "" ? size - 1 : Math.min(Number(last), size - 1);
  return from <= to ? { from, to } : null;
}
