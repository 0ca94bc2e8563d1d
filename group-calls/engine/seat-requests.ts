import type { GroupCall } from "../group-call-records";
import type { GroupCallMember } from "./group-call-services";
import type { GroupCallStay } from "./group-stay";

import { sendWithRetry } from "@/calls/connection/signalling";
import { createPauses, insist } from "@/calls/engine/pauses";
import { isRefusal } from "@/shell/api/refusal";

/** What the server is asked about places in calls. Nobody may wait for a member who isn't there. */
export type SeatRequests = {
  /** Asks until the server has answered. A place that comes after the stay is over is given back. */
  take(stay: GroupCallStay, request: () => Promise<GroupCall>): Promise<void>;
  /** Done when the server knows; never fails. */
  giveBack(member: GroupCallMember, callId: string): Promise<void>;
  /** Done when nothing is under way any more: what comes late would change the next stay. */
  settled(): Promise<void>;
};

const LEAVE_LIMIT_MS = 6000;

export function createSeatRequests(): SeatRequests {
  const underWay = new Set<Promise<unknown>>();
  const pauses = createPauses();

  function track<T>(operation: Promise<T>): Promise<T> {
    const outcome: Promise<unknown> = operation
      .catch(() => undefined)
      .finally(() => underWay.delete(outcome));
    underWay.add(outcome);
    return operation;
  }

  async function giveBack({ server }: GroupCallMember, callId: string): Promise<void> {
    const leave = () =>
      pauses.within(LEAVE_LIMIT_MS, server.leave(callId)).catch((error: unknown) => {
        if (!isRefusal(error)) throw error;
      });
    await track(sendWithRetry(leave, undefined, pauses.wait));
  }

  return {
    take: (stay, request) =>
      insist(stay.pauses, () =>
        track(
          request().then(async (call) => {
            if (stay.isOver) await giveBack(stay.member, call.id);
            else stay.enter(call);
          }),
        ),
      ),
    giveBack,
    async settled() {
      while (underWay.size > 0) await Promise.all(underWay);
    },
  };
}
