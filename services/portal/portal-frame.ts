import type { FrameMessage, FrameWindow } from "@/platform/inline-frame";

export type ColorScheme = "light" | "dark";

/**
 * The address at which the portal shows a page of the site in a frame of the app, or null when it may not. With
 * `cookieSession` the portal knows the member by the browser's cookies, else it asks the app.
 */
export function portalSource(
  portalOrigin: string,
  pageOrigin: string,
  path: string,
  cookieSession: boolean,
  scheme: ColorScheme,
): string | null {
  const safePath = /^\/(?!\/)[^\\]*$/.test(path) ? path : "/";
  if (!cookieSession) {
    const page = pageUnder("/mini-app", portalOrigin, safePath);
    if (!page) return null;
    const returnTo = page.pathname + page.search + page.hash;
    return `${portalOrigin}/mini-app/bootstrap?returnTo=${encodeURIComponent(returnTo)}`;
  }
  // Cookies of another origin would be those of a stranger's page.
  if (portalOrigin !== pageOrigin) return null;
  const page = pageUnder("/cookie-portal", portalOrigin, safePath);
  page?.searchParams.set("portalTheme", scheme);
  return page?.href ?? null;
}

/** Resolved as the browser will: "/../" in a link must not lead to the rest of the site. */
function pageUnder(folder: string, origin: string, path: string): URL | null {
  const page = new URL(folder + (path === "/" ? "/home" : path), origin);
  return page.pathname.startsWith(`${folder}/`) ? page : null;
}

/** Whether the message comes from the portal in the app's own frame: any page can send one to a window. */
export function acceptPortalMessage(
  message: Pick<FrameMessage, "origin" | "source">,
  portalOrigin: string,
  frame: FrameWindow | null,
): boolean {
  return frame !== null && message.origin === portalOrigin && message.source === frame;
}
