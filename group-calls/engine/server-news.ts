import type { GroupCall, GroupCallChangeEvent } from "../group-call-records";
import { CALL_IS_OVER } from "../group-call-state";
import type { GroupCallCore } from "./group-call-core";
import type { GroupCallStay } from "./group-stay";

/** What the server tells of the member's call. */
export type GroupCallNews = {
  /** From the event stream. */
  onEvent(event: GroupCallChangeEvent): void;
  /** The answer to a question that was asked during that stay. */
  onAnswer(stay: GroupCallStay, record: GroupCall): void;
};

export function createGroupCallNews(core: GroupCallCore): GroupCallNews {
  function take(stay: GroupCallStay, record: GroupCall, isAnswer: boolean): void {
    const before = stay.seat;
    stay.follow(record, isAnswer);
    const { seat } = stay;
    if (!seat || seat === before) return;
    const { phase } = core.view.get().state;
    if (phase === "joining" && seat.isLost) return core.dispatch({ type: "failed", error: CALL_IS_OVER });
    // Whoever has come in on another phone is listed, but not here.
    const type = seat.isLost ? "group-call.ended" : "group-call.updated";
    core.dispatch({ type: "stream", event: { type, call: seat.call }, selfId: stay.member.selfId });
  }

  return {
    onEvent(event) {
      const stay = core.stay();
      if (stay) take(stay, event.call, false);
      // Whoever has left may still look at the call's last screen.
      else core.dispatch({ type: "stream", event, selfId: core.view.get().selfId });
    },
    onAnswer(stay, record) {
      if (!stay.isOver) take(stay, record, true);
    },
  };
}
