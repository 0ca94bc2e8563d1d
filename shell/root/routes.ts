/**
 * The screens of the root stack by who may open them, in the order in which the stack falls back to them.
 * A route with a file under app/ that is not named here stands open to everyone.
 */
export const GUEST_ROUTES = ["login", "auth"] as const;
export const ONBOARDING_ROUTES = ["onboarding"] as const;
export const SIGNED_ROUTES = [
  "(tabs)",
  "chat/[id]",
  "chat/requests",
  "chat/new",
  "chat/members/[id]",
  "notifications",
  "settings",
] as const;
