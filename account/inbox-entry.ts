import { inboxDestination, type NotificationDestination } from "@/shell/push/notification-target";
import { isRouteReady } from "@/shell/routes";

/** Where an entry leads. While the app's screen for it is still to come, that is the site's page. */
export function entryDestination(url: string | null | undefined): NotificationDestination {
  const destination = inboxDestination(url);
  if (!url || destination.kind === "site" || isRouteReady(destination.pathname)) return destination;
  return { kind: "site", path: url.trim() };
}
