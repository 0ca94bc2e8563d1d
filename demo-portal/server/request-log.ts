/*
 * Keeps requests in memory in order of arrival, with each body reduced to parsed JSON, a byte
 * count or null, and filters them by path prefix and method.
 */
import type { Exchange } from "./exchange";
import { isRecord } from "./exchange";

type LoggedRequest = {
  at: string;
  method: string;
  path: string;
  query: Record<string, string>;
  userId: string | null;
  body: unknown;
};

const LONGEST = 2000;

/** What the app has asked for, so that tests can tell. */
export class RequestLog {
  private requests: LoggedRequest[] = [];

  add(exchange: Exchange, userId: string | null): void {
    this.requests.push({
      at: new Date().toISOString(),
      method: exchange.method,
      path: exchange.url.pathname,
      query: Object.fromEntries(exchange.query),
      userId,
      body: bodyOf(exchange),
    });
    // The 2001st entry pushes out the oldest, so at most 2000 stay.
    if (this.requests.length > LONGEST) this.requests.shift();
  }

  find(path: string | null, method: string | null): LoggedRequest[] {
    return this.requests.filter(
      (request) =>
        (path === null || request.path.startsWith(path)) &&
        (method === null || request.method === method.toUpperCase()),
    );
  }

  clear(): void {
    this.requests = [];
  }
}

function bodyOf(exchange: Exchange): unknown {
  if (exchange.body.length === 0) return null;
  if (!exchange.headers["content-type"]?.startsWith("application/json"))
    return { bytes: exchange.body.length };
  try {
    const value: unknown = JSON.parse(exchange.body.toString("utf8"));
    // JSON that is neither a record nor an array is logged as null, the same as an empty or
    // malformed body.
    return isRecord(value) || Array.isArray(value) ? value : null;
  } catch {
    return null;
  }
}
