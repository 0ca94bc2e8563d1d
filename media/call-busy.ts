import type { ChatCallPhase } from "@/calls/call-context";
import { isUnderWay } from "@/calls/call-state";
import type { GroupCallPhase } from "@/group-calls/group-call-state";

/** Whether a call has the sound of the phone, or is about to. */
export function isCallBusy(call: ChatCallPhase | undefined, groupCall: GroupCallPhase | undefined): boolean {
  return (call !== undefined && isUnderWay(call)) || groupCall === "joining" || groupCall === "active";
}
