import type { GroupCall } from "./group-call-records";
import type { GroupCallPhase } from "./group-call-state";
import { joinAction, seatsLabel } from "./group-call-view";

import type { ChatAttachment } from "@/chat/records";
import { CHAT_GROUP_CALL_MESSAGE_SOURCE } from "@/contracts/chat";

/** A group call tells of itself in the conversation by a message with such an attachment. */
export function isGroupCallCard({ kind, sourceService, sourceId }: ChatAttachment): boolean {
  return kind === "call" && sourceService === CHAT_GROUP_CALL_MESSAGE_SOURCE && Boolean(sourceId);
}

export type GroupCallCardContext = {
  /** The conversation's live call, as far as it is known. */
  live: GroupCall | null;
  /** The call that the member is in, wherever that is. */
  own: GroupCall | null;
  selfId: string;
  phase: GroupCallPhase;
};

export type GroupCallCardView = {
  title: string;
  detail: string | null;
  live: boolean;
  action: { label: string; kind: "join" | "return"; blocked: boolean } | null;
};

const STARTED = "Звонок начался";
const ENDED = "Звонок завершён";

export function groupCallCardView(
  { sourceId, durationSec, subtitle }: ChatAttachment,
  { live, own, selfId, phase }: GroupCallCardContext,
): GroupCallCardView {
  // A call may have lasted no second.
  if (typeof durationSec === "number") {
    return { title: ENDED, detail: subtitle ?? null, live: false, action: null };
  }
  if (own && own.id === sourceId) {
    const action = { label: "Вернуться в звонок", kind: "return", blocked: false } as const;
    return { title: STARTED, detail: seatsLabel(own), live: true, action };
  }
  if (live?.id === sourceId && live?.status === "live") {
    const action = joinAction(live, selfId, phase, own !== null, "Войти в звонок");
    return { title: STARTED, detail: seatsLabel(live), live: true, action: { ...action, kind: "join" } };
  }
  // Another call runs here now, so this one is over.
  const isOver = live !== null && live.id !== sourceId;
  return { title: isOver ? ENDED : STARTED, detail: null, live: !isOver, action: null };
}
