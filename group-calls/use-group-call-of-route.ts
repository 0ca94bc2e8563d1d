import { useIsFocused } from "expo-router";

import { useGroupCalls, type GroupCallsValue } from "./group-call-context";
import type { GroupCall } from "./group-call-records";

import { useCallExit } from "@/calls/use-call-exit";

type GroupCallOfRoute = { calls: GroupCallsValue; call: GroupCall; inFront: boolean };

/** The group call that the open screen is for. When it is not the member's call any more, the screen goes. */
export function useGroupCallOfRoute(id: string): GroupCallOfRoute | null {
  const inFront = useIsFocused();
  const calls = useGroupCalls();
  const current = calls?.state.call;
  const call = current?.id === id ? current : null;
  useCallExit({
    inFront,
    isOver: calls !== null && call === null,
    goesOn: calls?.state.phase === "active",
  });
  return calls && call ? { calls, call, inFront } : null;
}
