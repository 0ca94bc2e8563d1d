import { useIsFocused } from "expo-router";
import { useEffect, useState } from "react";

/**
 * For an outcome that leads to another screen. Something else, a call for one, may lie over this one when it
 * comes; then the way is gone once this one is in front again.
 */
export function useWhenInFront(): (go: () => void) => void {
  const focused = useIsFocused();
  const [due, setDue] = useState<(() => void) | null>(null);
  useEffect(() => {
    if (focused) due?.();
  }, [focused, due]);
  return (go) => setDue(() => go);
}
