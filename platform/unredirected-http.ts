import { fetch } from "expo/fetch";

const LIMIT_MS = 30_000;

type Request = { method: string; headers: Record<string, string>; body?: string | FormData };

/**
 * For what only the given address may learn: a redirect fails the request instead of taking it elsewhere. It is
 * small, so a time for the whole of it will do.
 */
export async function sendUnredirected(
  url: string,
  { method, headers, body }: Request,
): Promise<{ status: number; text: () => Promise<string> }> {
  const limit = new AbortController();
  const timer = setTimeout(() => limit.abort(), LIMIT_MS);
  try {
    const reply = await fetch(url, {
      method,
      headers,
      body,
      credentials: "omit",
      redirect: "error",
      signal: limit.signal,
    });
    const text = await reply.text();
    return { status: reply.status, text: async () => text };
  } finally {
    clearTimeout(timer);
  }
}
