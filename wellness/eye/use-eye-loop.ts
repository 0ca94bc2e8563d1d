import { useIsFocused } from "expo-router";
import { useEffect, useState, useSyncExternalStore } from "react";

import { createWellnessApi } from "../wellness-api";
import { EyeLoop } from "./eye-loop";
import { hush, say } from "./speech-output";

import { useChatCalls } from "@/calls/call-context";
import { isPhoneRinging } from "@/calls/outside-app/native-connections";
import { currentAppPhase, onAppPhaseChange } from "@/platform/app-state";
import { subscribeToNativeConnections } from "@/platform/calls-native";
import { keepScreenOn } from "@/platform/keep-awake";
import { useSession } from "@/shell/session/session-context";
import { confirmTap } from "@/shell/ui/haptics";

/** The loop of a screen: it looks and speaks only while the member has that screen before them. */
export function useEyeLoop(granted: boolean): EyeLoop {
  const { api } = useSession();
  const [loop] = useState(() => new EyeLoop({ look: createWellnessApi(api).look, say, hush, confirmTap }));
  const focused = useIsFocused();
  const phoneRings = useSyncExternalStore(subscribeToNativeConnections, isPhoneRinging);
  const rings = useChatCalls()?.state.phase === "incoming" || phoneRings;

  useEffect(() => loop.setPresence({ granted }), [loop, granted]);

  useEffect(() => {
    // Told at once, or the app could be left and back again before the screen is drawn.
    const tell = () => loop.setPresence({ appActive: currentAppPhase() === "active" });
    tell();
    return onAppPhaseChange(tell);
  }, [loop]);

  useEffect(() => {
    // Nobody is talked over who has to hear the phone ring.
    if (!focused || rings) return;
    loop.setPresence({ focused: true });
    const letGo = keepScreenOn();
    return () => {
      loop.setPresence({ focused: false });
      letGo();
    };
  }, [loop, focused, rings]);

  return loop;
}
