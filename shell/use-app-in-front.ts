import { useIsFocused } from "expo-router";
import { useSyncExternalStore } from "react";

import { currentAppPhase, onAppPhaseChange } from "@/platform/app-state";

const isInFront = () => currentAppPhase() !== "background";

/** False while the member looks at another app, or at none. */
export function useAppInFront(): boolean {
  return useSyncExternalStore(onAppPhaseChange, isInFront, isInFront);
}

/** Whether the member looks at this very screen. */
export function useInView(): boolean {
  const focused = useIsFocused();
  const appInFront = useAppInFront();
  return focused && appInFront;
}
