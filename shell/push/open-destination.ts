import type { useRouter } from "expo-router";

import { MAIN_TABS } from "@/shell/main-tabs";
import { returnToRoom } from "@/shell/open-rooms";
import { isWorkUnfinished } from "@/shell/unfinished-work";

type Router = ReturnType<typeof useRouter>;
type Destination = { pathname: string; params?: Record<string, string> };

const TAB_PATHS: ReadonlySet<string> = new Set(MAIN_TABS.map(({ name }) => `/${name.replace("index", "")}`));
const isAboveTabs = (screen: { name: string }) => MAIN_TABS.every(({ name }) => name !== screen.name);

/**
 * A screen opens on top of the others, unless it is a room that is open already. The tabs lie beneath them all: a push
 * puts a second set on top, which is better only than to close what the member is writing.
 */
export function openDestination(
  router: Pick<Router, "push" | "navigate" | "canDismiss" | "dismissTo">,
  destination: Destination,
): void {
  if (destination.pathname === "/chat/[id]" && returnToRoom(destination.params?.id)) return;
  if (!TAB_PATHS.has(destination.pathname) || isWorkUnfinished(isAboveTabs)) {
    router.push(destination);
    return;
  }
  if (router.canDismiss()) router.dismissTo(destination);
  // From one tab to the other.
  router.navigate(destination);
}
