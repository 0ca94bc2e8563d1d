import { useIsFocused } from "expo-router";
import { useEffect, useState } from "react";

import { DOUBLE_PRESS_MS } from "./double-press";

type Exit = {
  leaving: boolean;
  /** The first way counts. */
  leave: (go: () => void) => void;
};

/**
 * For a button that leads to a screen with another one in its place: it goes there once the second half of a double
 * press can't hit that any more.
 */
export function useExit(): Exit {
  const inFront = useIsFocused();
  const [way, setWay] = useState<(() => void) | null>(null);
  useEffect(() => {
    if (!way || !inFront) return;
    const timer = setTimeout(way, DOUBLE_PRESS_MS);
    return () => clearTimeout(timer);
  }, [way, inFront]);
  return { leaving: way !== null, leave: (go) => setWay((current) => current ?? go) };
}
