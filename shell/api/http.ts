import { replyText } from "@/platform/reply-text";

export type HttpRequest = {
  method: string;
  headers: Record<string, string>;
  body?: string | FormData;
  signal?: AbortSignal;
  /** "include" sends the platform's cookies along. */
  credentials: "include" | "omit";
};

export type HttpReply = { status: number; text: () => Promise<string> };

export type HttpOperation = (url: string, request: HttpRequest) => Promise<HttpReply>;

/** How long a request may go without a byte moving, in either direction. */
const HTTP_SILENCE_LIMIT_MS = 30_000;
/** A phone takes up to a megabyte of a file at once and sends it unseen, which takes long on a weak connection. */
const UPLOAD_SILENCE_LIMIT_MS = 90_000;
/** Pictures also travel inside JSON. */
const UPLOAD_FROM_CHARACTERS = 100_000;

/**
 * One HTTP request. It never hangs: silence on the line ends it, whereas a long upload or download may take
 * its time. XMLHttpRequest rather than fetch, because only it tells how an upload gets on.
 */
export const sendHttp: HttpOperation = (url, { method, headers, body, signal, credentials }) =>
  new Promise((resolve, reject) => {
    const xhr = new XMLHttpRequest();
    const isUpload = body instanceof FormData || (body?.length ?? 0) >= UPLOAD_FROM_CHARACTERS;
    const limitMs = isUpload ? UPLOAD_SILENCE_LIMIT_MS : HTTP_SILENCE_LIMIT_MS;
    let silence: ReturnType<typeof setTimeout> | undefined;

    const end = () => {
      clearTimeout(silence);
      signal?.removeEventListener("abort", onAbort);
    };
    const giveUp = (name: string, message: string) => {
      end();
      reject(namedError(name, message));
      xhr.abort();
    };
    const onAbort = () => giveUp("AbortError", "Aborted");
    const onProgress = () => {
      clearTimeout(silence);
      silence = setTimeout(() => giveUp("TimeoutError", "Request timed out"), limitMs);
    };
    const onFailure = () => {
      end();
      reject(new TypeError("Network request failed"));
    };

    if (signal?.aborted) {
      reject(namedError("AbortError", "Aborted"));
      return;
    }
    xhr.open(method, url);
    const readText = replyText(xhr);
    xhr.withCredentials = credentials === "include";
    for (const [name, value] of Object.entries(headers)) xhr.setRequestHeader(name, value);
    xhr.addEventListener("load", () => {
      end();
      const text = readText();
      resolve({ status: xhr.status, text: async () => text });
    });
    xhr.addEventListener("error", onFailure);
    xhr.addEventListener("timeout", onFailure);
    xhr.addEventListener("progress", onProgress);
    if (body !== undefined) xhr.upload.addEventListener("progress", onProgress);
    signal?.addEventListener("abort", onAbort);
    onProgress();
    xhr.send(body ?? null);
  });

function namedError(name: string, message: string): Error {
  const error = new Error(message);
  error.name = name;
  return error;
}
