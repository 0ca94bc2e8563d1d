import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent } from "react";

import { onBackPress } from "@/platform/back-button";

/** While `active`, the phone's way back does this instead of leaving the screen. */
export function useBackPress(active: boolean, goBack: () => void): void {
  const focused = useIsFocused();
  const act = useEffectEvent(() => {
    goBack();
    return true;
  });
  const takesPress = active && focused;
  useEffect(() => (takesPress ? onBackPress(() => act()) : undefined), [takesPress]);
}
