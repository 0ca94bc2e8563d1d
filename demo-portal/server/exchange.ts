import type { IncomingMessage, ServerResponse } from "node:http";

import { type FormPart, readForm } from "./form";
import { PortalError } from "./portal-error";

/** Stands in records for the address that the portal is reached at; each reply gets the asker's own. */
export const PORTAL_ORIGIN = "https://this-portal.invalid";

/** Ten photos of 20 MiB. */
const LARGEST_BODY = 201 * 1024 * 1024;

/** Any answer other than JSON: a page, a file, a redirect, a stream. */
export class Reply {
  constructor(
    readonly status: number,
    readonly headers: Record<string, string>,
    readonly body: string | Buffer | ((response: ServerResponse) => void) = "",
  ) {}
}

export function page(html: string, status = 200, headers: Record<string, string> = {}): Reply {
  return new Reply(status, { "Content-Type": "text/html; charset=utf-8", ...headers }, html);
}

export function redirect(to: string, headers: Record<string, string> = {}): Reply {
  return new Reply(303, { Location: to, ...headers });
}

/** One request, read whole. */
export class Exchange {
  params: Record<string, string> = {};

  constructor(
    readonly method: string,
    readonly url: URL,
    readonly headers: IncomingMessage["headers"],
    readonly body: Buffer,
  ) {}

  get origin(): string {
    return this.url.origin;
  }

  get query(): URLSearchParams {
    return this.url.searchParams;
  }

  param(name: string): string {
    const value = this.params[name];
    if (value === undefined) throw new Error(`The route has no parameter ${name}`);
    return value;
  }

  json(): Record<string, unknown> {
    if (this.body.length === 0) return {};
    try {
      const value: unknown = JSON.parse(this.body.toString("utf8"));
      if (isRecord(value)) return value;
    } catch {
      // Answered below, like any other body that is no record.
    }
    throw new PortalError(400, "Запрос не разобран: нужен объект JSON");
  }

  form(): FormPart[] {
    return readForm(this.headers["content-type"], this.body);
  }
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

export async function readBody(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request) {
    const bytes = Buffer.from(chunk);
    size += bytes.length;
    if (size > LARGEST_BODY) throw new PortalError(413, "Файл слишком большой");
    chunks.push(bytes);
  }
  return Buffer.concat(chunks);
}

/** What is sent to an asker, with the portal's address as they know it. */
export function withOrigin(text: string, origin: string): string {
  return text.replaceAll(PORTAL_ORIGIN, origin);
}
