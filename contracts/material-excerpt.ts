export const PORTAL_MATERIAL_EXCERPT_MAX = 600;

const LINE_END_TAG = /<(?:br|\/(?:p|div|li|h[1-6]))\s*\/?>/gi;
const CHARACTER_REFERENCE = /&(?:#x([0-9a-f]+)|#([0-9]+)|([a-z]+));/gi;

const NAMED_CHARACTERS = new Map([
  ["nbsp", " "],
  ["quot", '"'],
  ["apos", "'"],
  ["lt", "<"],
  ["gt", ">"],
  ["amp", "&"],
  ["mdash", "—"],
  ["ndash", "–"],
  ["minus", "−"],
  ["hellip", "…"],
  ["laquo", "«"],
  ["raquo", "»"],
  ["lsquo", "‘"],
  ["rsquo", "’"],
  ["sbquo", "‚"],
  ["ldquo", "“"],
  ["rdquo", "”"],
  ["bdquo", "„"],
  ["shy", ""],
  ["thinsp", " "],
  ["ensp", " "],
  ["emsp", " "],
  ["middot", "·"],
  ["bull", "•"],
  ["deg", "°"],
  ["copy", "©"],
  ["reg", "®"],
  ["trade", "™"],
]);

/** The plain text of a material's HTML, cut at a word where one ends late enough; null when nothing is left. */
export function toMaterialExcerpt(
  html: string | null | undefined,
  max = PORTAL_MATERIAL_EXCERPT_MAX,
): string | null {
  if (!html) return null;
  const text = decodeReferences(removeTags(html.replace(LINE_END_TAG, " ")))
    .replace(/\s+/g, " ")
    .trim();
  return text.length > max ? shorten(text, max) : text || null;
}

/** Walks the text once: a pattern would look for the end anew from every "<" that has none. */
function removeTags(html: string): string {
  let text = "";
  let position = 0;
  for (;;) {
    const start = html.indexOf("<", position);
    const end = start < 0 ? -1 : html.indexOf(">", start);
    if (end < 0) return text + html.slice(position);
    text += html.slice(position, start);
    position = end + 1;
  }
}

function decodeReferences(text: string): string {
  return text.replace(CHARACTER_REFERENCE, (written, hex?: string, decimal?: string, name?: string) => {
    if (name) return NAMED_CHARACTERS.get(name.toLowerCase()) ?? written;
    const code = hex ? parseInt(hex, 16) : Number(decimal);
    const isCharacter = code <= 0x10ffff && (code < 0xd800 || code > 0xdfff);
    return isCharacter ? String.fromCodePoint(code) : written;
  });
}

function shorten(text: string, max: number): string {
  const start = text.slice(0, Math.max(0, max - 1));
  const lastSpace = start.lastIndexOf(" ");
  const cut = lastSpace > max / 2 ? start.slice(0, lastSpace) : start;

  let end = cut.length;
  while (end > 0 && " ,;:.—–-".includes(cut.charAt(end - 1))) end -= 1;
  // Half a surrogate pair at the end would be shown as a broken sign.
  return `${cut.slice(0, end).replace(/[\uD800-\uDBFF]$/, "")}…`;
}
