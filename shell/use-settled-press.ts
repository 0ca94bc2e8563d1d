import { useIsFocused } from "expo-router";
import { useEffect, useRef } from "react";

import { DOUBLE_PRESS_MS } from "./double-press";

/**
 * For buttons that lead to a screen with buttons in the same places: the second half of a double press, which hits
 * those or a screen that is on its way out, does nothing.
 */
export function useSettledPress(): (act: () => void) => void {
  const focused = useIsFocused();
  const inFrontSince = useRef(Infinity);
  useEffect(() => {
    inFrontSince.current = focused ? performance.now() : Infinity;
  }, [focused]);
  return (act) => {
    if (performance.now() - inFrontSince.current >= DOUBLE_PRESS_MS) act();
  };
}
