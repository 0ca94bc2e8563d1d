import { router, useIsFocused } from "expo-router";
import { useEffect } from "react";

import { useStartPath } from "@/shell/root/start-path";

/** A link or a notification may name a screen that this version of the app doesn't have. */
export default function NotFoundScreen() {
  const focused = useIsFocused();
  const start = useStartPath();
  useEffect(() => {
    // Back to the one that may stand below, rather than to another on top of it.
    if (focused) router.dismissTo(start);
  }, [focused, start]);
  return null;
}
