import { useFocusEffect } from "expo-router";

import { leaveToServices } from "../../back-to-services";

/** A phone shows the work service level by level on one screen, so links to the browser's pages end here. */
export function WorkPlatformFallback() {
  useFocusEffect(leaveToServices);
  return null;
}

/** A phone opens the site in its browser. */
export function PortalRouteFallback() {
  useFocusEffect(leaveToServices);
  return null;
}
