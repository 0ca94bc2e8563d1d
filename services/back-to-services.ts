import { router, useRoute } from "expo-router";

/** The way back from a screen that may have been opened by its address, with nothing beneath it. */
function backToServices(): void {
  if (router.canGoBack()) router.back();
  else router.replace("/services");
}

/** For a screen that has nothing to show any more: the services tab takes its place, whatever lies beneath it. */
export function leaveToServices(): void {
  router.dismissTo("/services");
  // The tabs may have been left at another one.
  router.navigate("/services");
}

/**
 * The way back from a screen that the services lead to: to where the member came from, or to the services when that was
 * no screen of the app. Only a screen that was opened by its address knows that address.
 */
export function useWayBack(): () => void {
  return useRoute().path === undefined ? backToServices : leaveToServices;
}
