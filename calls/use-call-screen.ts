import { useEffect, useEffectEvent, useState } from "react";

import type { AudioRouteState, CallAudioRoute } from "./audio-routes";
import type { ChatCallsValue } from "./call-context";
import type { ChatCall } from "./call-records";
import { shouldEnableProximity } from "./call-rules";
import { isPipEligible, shouldKeepScreenAwake } from "./call-screen-rules";
import { useAudioRoutes } from "./use-audio-routes";
import { useScreenInCall } from "./use-screen-in-call";

import { setCallScreenActive, setPipEligible } from "@/platform/calls-native";
import { chooseAudioRoute, hasLoudspeakerSwitch, setLoudspeaker } from "@/platform/in-call-audio";

export type CallSound = {
  routes: AudioRouteState;
  loudspeaker: boolean;
  /** Browsers decide by themselves. */
  hasLoudspeakerSwitch: boolean;
  toggleLoudspeaker: () => void;
  chooseRoute: (route: CallAudioRoute) => void;
};

/**
 * Where the call's sound comes out. The phone's own report counts; before one has come, a video call is taken
 * to be on the loudspeaker and any other at the ear.
 */
function useCallSound({ kind }: ChatCall): CallSound {
  const [choice, setChoice] = useState<boolean | null>(null);
  const routes = useAudioRoutes(() => setChoice(null));
  const reported = routes.selected === null ? kind === "video" : routes.selected === "SPEAKER_PHONE";
  const loudspeaker = choice ?? reported;
  return {
    routes,
    loudspeaker,
    hasLoudspeakerSwitch: hasLoudspeakerSwitch(),
    toggleLoudspeaker() {
      setLoudspeaker(!loudspeaker);
      setChoice(!loudspeaker);
    },
    chooseRoute: chooseAudioRoute,
  };
}

/** What the phone does for a call while its screen is in front, and no longer. */
export function useCallScreen(calls: ChatCallsValue, call: ChatCall, inFront: boolean): CallSound {
  const { phase } = calls.state;
  const { kind } = call;
  const sound = useCallSound(call);

  const reportShown = useEffectEvent(calls.reportCallScreenMounted);
  useEffect(() => {
    if (!inFront) return;
    reportShown(true);
    setCallScreenActive(true);
    return () => {
      reportShown(false);
      setCallScreenActive(false);
    };
  }, [inFront]);

  useScreenInCall({
    awake: inFront && shouldKeepScreenAwake(kind),
    atTheEar: shouldEnableProximity(phase, kind, inFront, sound.routes.selected),
  });

  const pipEligible = isPipEligible(kind, phase, inFront);
  useEffect(() => {
    setPipEligible(pipEligible);
    return () => setPipEligible(false);
  }, [pipEligible]);

  return sound;
}
