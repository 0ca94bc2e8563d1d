import { ApiError } from "./api-client";

/** The server has understood the request and won't do it: asking again changes nothing. */
export function isRefusal(error: unknown): boolean {
  if (!(error instanceof ApiError)) return false;
  const { status } = error;
  return status >= 400 && status < 500 && status !== 408 && status !== 429;
}
