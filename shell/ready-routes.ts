/**
 * The app's screens that exist so far, of those that other screens lead to. An entry to a screen that is
 * still to come is not drawn, and a service whose screen is missing opens on the site.
 */
const READY_ROUTES: ReadonlySet<string> = new Set([
  "/chat/[id]",
  "/chat/requests",
  "/notifications",
  "/people",
  "/services",
]);

export function isRouteReady(path: string): boolean {
  return READY_ROUTES.has(path);
}
