import { textStart } from "@/shell/text/text-start";

export const BLOG_PREVIEW_MAX_LINES = 3;
export const BLOG_PREVIEW_MAX_CHARS = 120;

/** The beginning of a post for a list, and whether there is more to read. */
export function buildBlogTextPreview(
  text: string,
  maxLines = BLOG_PREVIEW_MAX_LINES,
  maxChars = BLOG_PREVIEW_MAX_CHARS,
): { text: string; truncated: boolean } {
  const whole = text.replace(/\r\n?/g, "\n");
  const head = whole.split("\n").slice(0, maxLines).join("\n");
  const isLong = head.length > maxChars;
  if (!isLong && whole.slice(head.length).trim() === "") return { text: whole, truncated: false };
  const start = (isLong ? withoutPartOfWord(head, maxChars) : head).replace(/[\s,;:—–-]+$/, "");
  return { text: /[.!?…]$/.test(start) ? start : `${start}…`, truncated: true };
}

/** Ends within a word only where going back to the last space would take too much away. */
function withoutPartOfWord(text: string, max: number): string {
  const start = textStart(text, max);
  const lastSpace = start.search(/\s+\S*$/);
  return lastSpace > max * 0.75 ? start.slice(0, lastSpace) : start;
}

/** On one line, with an ellipsis where it was cut. */
export function shortenedLine(text: string, max: number): string {
  const line = text.replace(/\s+/g, " ").trim();
  return line.length > max ? `${textStart(line, max).trimEnd()}…` : line;
}
