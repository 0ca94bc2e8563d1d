/** Removes the blank lines of a text; at most `keep` of them stay between two lines of content. */
export function collapseBlankLines(text: string, keep = 0): { text: string; removed: number } {
  const most = Number.isFinite(keep) ? Math.max(0, Math.trunc(keep)) : 0;
  const original = text.replace(/\r\n?/g, "\n");
  const lines = original.split("\n");

  const kept: string[] = [];
  let blanks = 0;
  for (const line of lines) {
    if (!line.trim()) {
      blanks += 1;
      continue;
    }
    if (kept.length > 0) {
      for (let left = Math.min(blanks, most); left > 0; left--) kept.push("");
    }
    kept.push(line);
    blanks = 0;
  }

  const collapsed = kept.join("\n");
  return { text: collapsed, removed: collapsed === original ? 0 : lines.length - kept.length };
}
