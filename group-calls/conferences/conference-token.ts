const TOKEN = /^[A-Za-z0-9_-]{32}$/;

/** The token of an invitation, given alone, as the path "/j/…" or within a whole link. */
export function parseConferenceToken(input: unknown): string | null {
  if (typeof input !== "string") return null;
  const segments = input
    .trim()
    .replace(/[?#].*$/s, "")
    .split("/")
    .filter(Boolean);
  const token = segments.at(-1);
  if (token === undefined || !TOKEN.test(token)) return null;
  return segments.length === 1 || segments.at(-2) === "j" ? token : null;
}
