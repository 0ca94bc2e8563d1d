/** The screens of the root stack by who may open them, in the order in which the stack falls back to them. */
export const GUEST_ROUTES = ["login", "auth"];
export const ONBOARDING_ROUTES = ["onboarding"];

/** Open while the questionnaire is owed as well: whoever answers a call must be able to end it. */
export const CALL_ROUTES = ["call/[id]", "group-call/[id]"];

/** Open to everybody, also while signed out: where links lead. */
export const OPEN_ROUTES = ["j/[token]", "work/join/[token]", "+not-found"];

const TABS = "(tabs)";
const notForMembersAlone = [TABS, GUEST_ROUTES, ONBOARDING_ROUTES, CALL_ROUTES, OPEN_ROUTES].flat();

/** Every other screen is for members. */
export function memberRoutes(allRoutes: readonly string[]): string[] {
  return [TABS, ...allRoutes.filter((name) => !notForMembersAlone.includes(name))];
}
