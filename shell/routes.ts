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

/** Open to everybody, also while signed out: where links lead. A screen that no list names would be open as well. */
export const OPEN_ROUTES = ["j/[token]", "work/join/[token]", "+not-found"] as const;
