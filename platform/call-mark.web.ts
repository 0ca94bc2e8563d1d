const marks = new Map<string, string>();

/**
 * A call belongs to the one window that holds it, and outlives a reload there. A window opened from this one, or a
 * copy of it, gets a copy of its storage too: so the marks lie there only while no page could be copied.
 */
window.addEventListener("pagehide", () => {
  for (const [key, text] of marks) window.sessionStorage.setItem(key, text);
});

export function loadCallMark(key: string): string {
  const text = window.sessionStorage.getItem(key) ?? "";
  window.sessionStorage.removeItem(key);
  marks.set(key, text);
  return text;
}

export function storeCallMark(key: string, text: string): void {
  marks.set(key, text);
}
