import { router } from "expo-router";

/** The way back from a screen about one member. It may have been opened by its address, with nothing beneath it. */
export function backToFeed(): void {
  if (router.canGoBack()) router.back();
  else router.replace("/union/recommendations");
}
