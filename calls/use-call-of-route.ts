import { useIsFocused } from "expo-router";

import { useChatCalls, type ChatCallsValue } from "./call-context";
import type { ChatCall } from "./call-records";
import { backMinimizesCall } from "./call-rules";
import { useCallExit } from "./use-call-exit";

import { setCallScreenActive } from "@/platform/calls-native";

type CallOfRoute = { calls: ChatCallsValue; call: ChatCall; inFront: boolean };

/** The call that the open screen is for. When it is not the member's call any more, the screen goes. */
export function useCallOfRoute(id: string): CallOfRoute | null {
  const inFront = useIsFocused();
  const calls = useChatCalls();
  const phase = calls?.state.phase ?? "idle";
  const current = calls?.state.call;
  const call = current?.id === id && phase !== "idle" ? current : null;
  useCallExit({
    inFront,
    isOver: calls !== null && call === null,
    goesOn: backMinimizesCall(phase),
    // Before a locked phone shows what lies below.
    beforeGoingBack: () => setCallScreenActive(false),
  });
  return calls && call ? { calls, call, inFront } : null;
}
