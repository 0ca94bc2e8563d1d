import { createParser } from "eventsource-parser";
import { fetch } from "expo/fetch";

/** An answer that has not begun by then won't come; a request has no time limit of its own on the phone. */
export const OPENING_LIMIT_MS = 30_000;
/** From a server that keeps sending comments as signs of life, silence means that the line is broken. */
export const SILENCE_LIMIT_MS = 60_000;

export type EventSourceRequest = {
  headers: Record<string, string>;
  /** Sends the device's cookies along. */
  cookies: boolean;
};

/** Each connection reports at most one of `onError` and `onEnd`, and nothing after it or after `close`. */
export type EventSourceReports = {
  onOpen(): void;
  onEvent(name: string, data: string): void;
  /** The status is null when the server did not answer or the connection broke. */
  onError(status: number | null): void;
  /** The server ended the stream in good order. */
  onEnd(): void;
};

export type EventSourceConnection = { close(): void };

/** One connection that receives server-sent events. It never reconnects by itself. */
export function openEventSource(
  url: string,
  request: EventSourceRequest,
  reports: EventSourceReports,
): EventSourceConnection {
  const aborter = new AbortController();
  let listener: EventSourceReports | null = reports;
  let limit: ReturnType<typeof setTimeout> | undefined;
  let comments = 0;

  const finish = (): EventSourceReports | null => {
    const last = listener;
    listener = null;
    clearTimeout(limit);
    aborter.abort();
    return last;
  };
  const waitFor = (ms: number) => {
    clearTimeout(limit);
    limit = setTimeout(() => finish()?.onError(null), ms);
  };

  const receive = async () => {
    const response = await fetch(url, {
      headers: { Accept: "text/event-stream", ...request.headers },
      credentials: request.cookies ? "include" : "omit",
      signal: aborter.signal,
    });
    const isStream = response.headers.get("content-type")?.startsWith("text/event-stream") ?? false;
    if (!response.ok || !isStream || !response.body) {
      finish()?.onError(response.status);
      return;
    }
    clearTimeout(limit);
    listener?.onOpen();
    const parser = createParser({
      onEvent: ({ event = "message", data }) => listener?.onEvent(event, data),
      onComment: () => (comments += 1),
    });
    const decoder = new TextDecoder();
    const reader = response.body.getReader();
    for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
      parser.feed(decoder.decode(chunk.value, { stream: true }));
      // A first one may just be a greeting.
      if (comments > 1 && listener) waitFor(SILENCE_LIMIT_MS);
    }
    finish()?.onEnd();
  };
  waitFor(OPENING_LIMIT_MS);
  receive().catch(() => finish()?.onError(null));

  return { close: () => void finish() };
}
