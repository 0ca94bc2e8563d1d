import { ApiError } from "./api-client";

export const NETWORK_ERROR_TEXT = "Нет соединения с сервером. Проверьте интернет.";

/** How the platforms' HTTP clients, phone and browser, word a lost connection. */
const CONNECTION_PHRASES = new RegExp(
  [
    "network request failed",
    "fetch failed",
    "failed to fetch",
    "load failed",
    "networkerror",
    "unknownhost",
    "unable to resolve host",
    "no address associated",
    "sockettimeout",
    "timed? ?out",
    "failed to connect",
    "connection (refused|reset|abort)",
    "econn",
    "enotfound",
    "ehostunreach",
    "enetunreach",
    "ssl",
    "trust anchor",
  ].join("|"),
  "i",
);

export function isNetworkError(error: unknown): boolean {
  if (error instanceof ApiError) return error.status === 0;
  if (!(error instanceof Error)) return false;
  if (error.name === "AbortError" || error.name === "TimeoutError") return true;
  if (error instanceof TypeError && /fetch|network/i.test(error.message)) return true;
  return CONNECTION_PHRASES.test(error.message);
}

/** The sentence a member sees for a failure. */
export function errorText(error: unknown, fallback: string): string {
  if (isNetworkError(error)) return NETWORK_ERROR_TEXT;
  if (!(error instanceof ApiError))
    return error instanceof Error && error.message.trim() ? error.message : fallback;
  if (error.status === 429) return "Слишком много запросов. Подождите минуту и повторите.";
  return statusText(error.status) ?? (error.message || fallback);
}

/** What is said alike of every request: the sign-in is over, or the server is in trouble. */
export function statusText(status: number): string | null {
  if (status === 401) return "Сессия закончилась. Войдите снова.";
  return status >= 500 ? "Сервер временно недоступен. Попробуйте позже." : null;
}

/** Logs failures of the network and the server; the member's own mistakes are no news. */
export function logErrorDetails(source: string, error: unknown): void {
  if (!isNetworkError(error) && !(error instanceof ApiError && error.status >= 500)) return;
  console.warn(`[${source}]`, errorForLog(error));
}

export function errorForLog(error: unknown): string {
  return error instanceof Error ? `${error.name}: ${error.message}` : String(error);
}

/** `source` is the name that the screen or component goes by in the log. */
export function screenErrorText(source: string, error: unknown, fallback: string): string {
  logErrorDetails(source, error);
  return errorText(error, fallback);
}
