import type { AuthSessionResult } from "./browser";

/**
 * The sign-in page takes this page's place; the return lands on the app's own auth page. Only a step back
 * in the browser's history, which may bring this very page to life again, ends the wait here.
 */
export function openAuthSession(url: string, _returnTo: string): Promise<AuthSessionResult> {
  return new Promise((resolve) => {
    window.addEventListener("pageshow", () => resolve({ kind: "dismissed" }), { once: true });
    window.location.assign(url);
  });
}

export async function openBrowser(url: string): Promise<void> {
  const opened = window.open(url, "_blank");
  if (!opened) throw new Error("The browser blocked the new tab");
  opened.opener = null;
}

export async function openLink(url: string): Promise<void> {
  window.location.assign(url);
}

export async function openAppSettings(): Promise<void> {
  throw new Error("A web page can't open the browser's settings");
}
