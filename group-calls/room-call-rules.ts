import type { GroupCall } from "./group-call-records";
import { joinBlockedReason, type GroupCallPhase } from "./group-call-state";

import type { ChatConversation } from "@/chat/records";

export function canStartGroupCall({ kind, canWrite }: Pick<ChatConversation, "kind" | "canWrite">): boolean {
  return kind === "group" && canWrite;
}

/** The button that starts a conversation's call or joins the one that runs there. */
export function groupCallButtonLabel(
  liveCall: GroupCall | null,
  phase: GroupCallPhase,
): { text: string; disabled: boolean } {
  if (phase === "joining") return { text: "Входим в звонок…", disabled: true };
  if (phase === "active") return { text: "Вы уже в звонке", disabled: true };
  if (!liveCall) return { text: "Групповой звонок", disabled: false };
  const reason = joinBlockedReason(liveCall);
  return reason === null
    ? { text: `Присоединиться к звонку, ${liveCall.participants.length} в комнате`, disabled: false }
    : { text: reason, disabled: true };
}
