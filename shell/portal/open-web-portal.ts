import { openBrowser, openLink } from "@/platform/browser";

/** The two ways of opening an address; each fails by throwing. */
export type PortalOpener = {
  openBrowser: (url: string) => Promise<void>;
  openLink: (url: string) => Promise<void>;
};

export type PortalOpenResult =
  { kind: "opened"; via: "browser" | "link" } | { kind: "failed"; message: string };

/** The in-app browser and the system's link handler. */
export const portalOpener: PortalOpener = { openBrowser, openLink };

export function webPortalUrl(webOrigin: string): string {
  return webOrigin.replace(/\/+$/, "");
}

export function webPortalHost(url: string): string {
  return webPortalUrl(url.replace(/^https?:\/\//i, ""));
}

export function webPortalUnavailableMessage(url: string): string {
  return `Не удалось открыть браузер. Откройте ${webPortalHost(url)} вручную.`;
}

const NO_WEB_ADDRESS = "Ссылка записана с ошибкой, открыть её нельзя. Напишите нам в поддержку.";

/**
 * The one way out of the app for an address. Never throws: when neither way works the result says which address to
 * open by hand.
 */
export async function openWebPortal(url: string, opener: PortalOpener): Promise<PortalOpenResult> {
  if (!isWebAddress(url)) return { kind: "failed", message: NO_WEB_ADDRESS };
  try {
    await opener.openBrowser(url);
    return { kind: "opened", via: "browser" };
  } catch {
    // No in-app browser here; the link handler may know one.
  }
  try {
    await opener.openLink(url);
    return { kind: "opened", via: "link" };
  } catch {
    return { kind: "failed", message: webPortalUnavailableMessage(url) };
  }
}

/** Any other address could run a script in the app's own page, or start another app. */
function isWebAddress(url: string): boolean {
  try {
    return /^https?:$/.test(new URL(url, "https://portal").protocol);
  } catch {
    return false;
  }
}
