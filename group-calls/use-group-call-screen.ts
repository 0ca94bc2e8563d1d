import { useEffect, useEffectEvent } from "react";

import type { GroupCallsValue } from "./group-call-context";
import { camerasOn } from "./group-call-view";

import { shouldEnableProximity } from "@/calls/call-rules";
import { useAudioRoutes } from "@/calls/use-audio-routes";
import { useScreenInCall } from "@/calls/use-screen-in-call";

/** What the phone does for a group call while its screen is in front, and no longer. */
export function useGroupCallScreen(calls: GroupCallsValue, inFront: boolean): void {
  const { phase, call } = calls.state;
  const { selected } = useAudioRoutes();

  const report = useEffectEvent((shown: boolean) => {
    calls.reportScreenMounted(shown);
    // Whoever leaves an ended call has read what became of it.
    if (!shown && phase === "ended") calls.dismiss();
  });
  useEffect(() => {
    if (!inFront) return;
    report(true);
    return () => report(false);
  }, [inFront]);

  const isTalking = inFront && phase === "active";
  const showsVideo = camerasOn(call) > 0;
  useScreenInCall({
    awake: isTalking && showsVideo,
    // Also with pictures: whoever still listens there must press nothing with a cheek.
    atTheEar: shouldEnableProximity(isTalking ? "active" : "idle", "audio", inFront, selected),
  });
}
