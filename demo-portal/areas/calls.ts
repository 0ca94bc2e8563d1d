import type { Portal } from "../portal";

/** Nobody calls here yet; the chat screens ask all the same. */
export function callsArea({ routes }: Portal): void {
  routes.member("GET /chat/calls/active", () => ({ call: null }));
  routes.member("GET /chat/group-calls/active", () => ({ call: null }));
}
