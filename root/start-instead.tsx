import { router, useIsFocused } from "expo-router";
import { useEffect } from "react";

import { useStartPath } from "@/account/onboarding/start-path";

/** Stands where there is nothing to show to whoever holds the phone now: the app's start takes its place. */
export function StartInstead() {
  const focused = useIsFocused();
  const start = useStartPath();
  useEffect(() => {
    // Back to the one that may stand below, rather than to another on top of it.
    if (focused) router.dismissTo(start);
  }, [focused, start]);
  return null;
}
