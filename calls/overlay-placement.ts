import { MAIN_TABS, TAB_BAR_HEIGHT_DP } from "@/shell/main-tabs";

/** Where a banner may lie without covering a screen's header or the tab bar. */

export const ANDROID_HEADER_HEIGHT_DP = 56;

/** Or with their way back in its place. */
const WITH_HEADER = new RegExp(
  [
    "^/(chat|work/join)/",
    "^/(communities|people|support|music/audiobooks)/[^/]+$",
    "^/(account|calls-probe|music|notifications|onboarding|profile|settings|support)$",
    "^/(astro|blog|union)(/|$)",
    "^/wellness(/(?!eye$)|$)",
  ].join("|"),
);
/** The buttons at the foot of a call, in two rows where only two talk. */
const CALL_BUTTONS_DP: Partial<Record<string, number>> = { call: 172, "group-call": 84 };
const MUSIC_LIBRARY = /^\/music(\/audiobooks\/[^/]+)?$/;
const TAB_PATHS: ReadonlySet<string> = new Set(
  MAIN_TABS.map(({ name }) => (name === "index" ? "/" : `/${name}`)),
);

export function pathnameHasSystemHeader(pathname: string): boolean {
  return WITH_HEADER.test(pathname);
}

export function pathnameHasTabBar(pathname: string): boolean {
  return TAB_PATHS.has(pathname);
}

/** Whether the open screen is the one of that section ("chat") for that id. */
export function isScreenOf(pathname: string, section: string, id: string): boolean {
  const [, openSection, openId, more] = pathname.split("/");
  if (openSection !== section || !openId || more !== undefined) return false;
  try {
    return decodeURIComponent(openId) === id;
  } catch {
    return false;
  }
}

export function overlayTopOffset(pathname: string, safeTop: number): number {
  return pathnameHasSystemHeader(pathname) ? safeTop + ANDROID_HEADER_HEIGHT_DP : safeTop;
}

/** What plays stands in a bar above the tabs, and at the foot of the music's own lists. */
export function overlayBottomOffset(pathname: string, safeBottom: number, playerBar = 0): number {
  if (pathnameHasTabBar(pathname)) return safeBottom + TAB_BAR_HEIGHT_DP + playerBar;
  if (MUSIC_LIBRARY.test(pathname)) return safeBottom + playerBar;
  const [, section = ""] = pathname.split("/");
  return safeBottom + (CALL_BUTTONS_DP[section] ?? 0);
}
