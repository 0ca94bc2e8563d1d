import { MAIN_TABS } from "./main-tabs";

/** The screens of the root stack by who may open them, in the order in which the stack falls back to them. */
export const GUEST_ROUTES = ["login", "auth"] as const;
export const ONBOARDING_ROUTES = ["onboarding"] as const;
export const SIGNED_ROUTES = [
  "(tabs)",
  "chat/[id]",
  "chat/requests",
  "chat/new",
  "chat/members/[id]",
  "conference/[id]",
  "people/[id]",
  "communities/[id]",
  "communities/new",
  "music/index",
  "music/audiobooks/[slug]",
  "music/player",
  "support/index",
  "support/[id]",
  "support/new",
  "union/index",
  "union/location",
  "union/profile",
  "union/recommendations",
  "union/likes",
  "union/connections",
  "union/collections",
  "union/hidden",
  "union/users/[id]",
  "union/report/[id]",
  "wellness/index",
  "wellness/scan",
  "wellness/result/[barcode]",
  "wellness/label/[barcode]",
  "wellness/history",
  "wellness/eye",
  "blog/index",
  "blog/new",
  "blog/post/[id]",
  "blog/authors/[id]",
  "astro/today",
  "work/index",
  "work/spaces/[id]",
  "work/boards/[id]",
  "work/tasks/[id]",
  "portal/index",
  "search",
  "notifications",
  "account",
  "profile",
  "settings",
  "calls-probe",
] as const;

/** Open while the questionnaire is owed as well: whoever answers a call must be able to end it. */
export const CALL_ROUTES = ["call/[id]", "group-call/[id]"] as const;

/** Open to everyone. The stack need not name them. */
export const OPEN_ROUTES = ["j/[token]", "work/join/[token]"] as const;

const MEMBER_PATHS: ReadonlySet<string> = new Set(
  [...SIGNED_ROUTES, ...CALL_ROUTES, ...OPEN_ROUTES, ...MAIN_TABS.map(({ name }) => name)].map(
    (route) => `/${route.replace(/\/?index$/, "")}`,
  ),
);

/**
 * Whether the app has this screen for members already. An entry to one that is still to come is not drawn, or
 * opens on the site.
 */
export function isRouteReady(path: string): boolean {
  return MEMBER_PATHS.has(path.replace(/\?.*$/s, ""));
}
