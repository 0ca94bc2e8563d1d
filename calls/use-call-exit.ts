import { useRouter } from "expo-router";
import { useEffect, useEffectEvent } from "react";

import { useStartPath } from "@/account/onboarding/start-path";
import { onBackPress } from "@/platform/back-button";

type Situation = {
  /** Another screen may lie above this one: then nothing may leave, or that one would go. */
  inFront: boolean;
  /** There is no call for this screen any more. */
  isOver: boolean;
  /** Whoever goes back from here stays in the call. */
  goesOn: boolean;
  beforeGoingBack?: () => void;
};

/** How the screen of a call is left: by itself without its call, and by the phone's way back during one. */
export function useCallExit({ inFront, isOver, goesOn, beforeGoingBack }: Situation): void {
  const router = useRouter();
  const start = useStartPath();
  const leave = useEffectEvent(() => {
    if (router.canGoBack()) router.back();
    else router.replace(start);
  });
  const mustLeave = inFront && isOver;
  useEffect(() => {
    if (mustLeave) leave();
  }, [mustLeave]);

  // With nothing below the screen, the phone's way back would close the app.
  const takesBackPress = inFront && goesOn;
  const goBack = useEffectEvent(() => {
    beforeGoingBack?.();
    leave();
    return true;
  });
  useEffect(() => (takesBackPress ? onBackPress(() => goBack()) : undefined), [takesBackPress]);
}
